/**
 * Asks the same of several addresses, since servers of different ages name them differently. Only
 * an answer that the address is unknown leads to the next; any other failure is the caller's.
 */
export async function firstKnownRoute<const Address, Answer>(
  addresses: readonly [Address, ...Address[]],
  isUnknown: (error: unknown) => boolean,
  ask: (address: Address) => Promise<Answer>,
): Promise<Answer> {
  const [address, next, ...others] = addresses;
  try {
    return await ask(address);
  } catch (error) {
    if (next === undefined || !isUnknown(error)) throw error;
  }
  return firstKnownRoute([next, ...others], isUnknown, ask);
}
