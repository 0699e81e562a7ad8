interface SupplierOption {
  readonly id: string;
  readonly label: string;
}

/** Shorter names are part of too many others. */
const SHORTEST_NAME = 4;

function nameKey(name: string): string {
  return name.toLowerCase().replace(/[^a-z0-9]/g, '');
}

/** Finds the supplier for a name on a payment slip. Undefined if several are possible. */
export function guessSupplierFromName<Option extends SupplierOption>(
  name: string,
  suppliers: readonly Option[],
): Option | undefined {
  const wanted = nameKey(name);
  if (wanted.length < SHORTEST_NAME) return undefined;
  const same = suppliers.filter(({ label }) => nameKey(label) === wanted);
  const best = same.length > 0 ? same : suppliers.filter(({ label }) => nameKey(label).includes(wanted));
  return best.length === 1 ? best[0] : undefined;
}
