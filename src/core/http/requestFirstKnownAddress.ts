/**
 * Sends the same request to several addresses, because older and newer servers name them differently. Only if the
 * server doesn't know an address, the next one is tried. Any other error is thrown.
 */
export async function requestFirstKnownAddress<const Address, Answer>(
  addresses: readonly [Address, ...Address[]],
  isUnknown: (error: unknown) => boolean,
  sendRequest: (address: Address) => Promise<Answer>,
): Promise<Answer> {
  const [address, next, ...others] = addresses;
  try {
    return await sendRequest(address);
  } catch (error) {
    if (next === undefined || !isUnknown(error)) throw error;
  }
  return requestFirstKnownAddress([next, ...others], isUnknown, sendRequest);
}
