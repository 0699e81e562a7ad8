/** Browsers delete temporary files themselves. */
export async function removeOldFiles(): Promise<void> {}
