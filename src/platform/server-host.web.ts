export const loadedFrom = (): string | null => location.origin;
