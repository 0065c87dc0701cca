// Seeded material that several flows open.

/** "The Island with One Bus" */
export const film = "epi_5b0c7a521e0f4c399b516f0d2a7e4c11";
/** "The Soup Next Door" */
export const podcast = "epi_c2f4e8d173ab4f6e8d0c1b9a5e3f7d22";
/** "How I Stopped Being Afraid of the Phone" */
export const article = "doc_e84b06d32f974c158a605c91d7f3ab66";
/** "The Green Umbrella" */
export const book = "doc_a05d7c3894e14f72b6d90e8c2b4f1a77";
