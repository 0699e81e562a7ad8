/** Files that the web app has created, by location, which is simply their name. Downloading a file removes it. */
export const browserFiles = new Map<string, Blob>();
