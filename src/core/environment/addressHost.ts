/** The host name of an address, with or without its scheme, in lower case. Null if the address is invalid. */
export function addressHost(address: string): string | null {
  try {
    return new URL(address.includes('://') ? address : `https://${address}`).hostname.toLowerCase() || null;
  } catch {
    return null;
  }
}
