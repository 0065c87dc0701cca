/** Shows or hides every way into the assistant. Its screens stay registered either way. */
export const mobileZavEnabled = false;
