// For browsers and tests. Phones have a twin.
export const randomUUID = () => crypto.randomUUID();
