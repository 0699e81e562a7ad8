/** The browser's files by their location, which is simply their name. Downloading one takes it out. */
export const browserFiles = new Map<string, Blob>();
