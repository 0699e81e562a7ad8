/** The host name of an address, with or without its scheme, in lower case; null when it cannot be read. */
export function addressHost(address: string): string | null {
  try {
    return new URL(address.includes('://') ? address : `https://${address}`).hostname.toLowerCase() || null;
  } catch {
    return null;
  }
}
