/** A road between two places, with the usual price and duration of a transport. */
export interface Corridor {
  readonly from: string;
  readonly to: string;
  readonly border: string | null;
  readonly days: number;
  readonly litres: number;
  readonly freight: { readonly currency: 'usd' | 'tzs'; readonly amount: number };
  /** How often a truck finds cargo for the return journey, and the price in dollars. */
  readonly wayBack: { readonly share: number; readonly usd: number };
}

const DAR = 'Dar es Salaam';

export const CORRIDORS: readonly Corridor[] = [
  abroad('Lubumbashi', 'Kasumbalesa', 13, 1_050, 6_800, { share: 0.8, usd: 4_200 }),
  abroad('Ndola', 'Tunduma', 10, 900, 4_900, { share: 0.6, usd: 2_900 }),
  abroad('Lusaka', 'Tunduma', 10, 980, 4_600, { share: 0.5, usd: 2_600 }),
  abroad('Lilongwe', 'Kasumulu', 8, 800, 3_900, { share: 0.3, usd: 1_700 }),
  abroad('Kigali', 'Rusumo', 7, 740, 3_700, { share: 0.3, usd: 1_500 }),
  abroad('Bujumbura', 'Kabanga', 8, 780, 3_900, { share: 0.2, usd: 1_400 }),
  inland('Mwanza', 4, 560, 3_900_000),
  inland('Mbeya', 3, 420, 2_700_000),
  inland('Arusha', 3, 330, 2_200_000),
];

function abroad(
  to: string,
  border: string,
  days: number,
  litres: number,
  usd: number,
  wayBack: Corridor['wayBack'],
): Corridor {
  return { from: DAR, to, border, days, litres, freight: { currency: 'usd', amount: usd }, wayBack };
}

function inland(to: string, days: number, litres: number, tzs: number): Corridor {
  const wayBack = { share: 0.4, usd: 500 };
  return { from: DAR, to, border: null, days, litres, freight: { currency: 'tzs', amount: tzs }, wayBack };
}

export const TZS_PER_USD = 2_600;

/**
 * The corridor between two places, in either direction. Undefined if there is none, because the office can plan other
 * routes too.
 */
export function findCorridor(place: string, other: string): Corridor | undefined {
  const places = [place, other];
  return CORRIDORS.find(({ from, to }) => places.includes(from) && places.includes(to));
}

/** The corridor of a generated trip. These always follow a corridor. */
export function corridorBetween(place: string, other: string): Corridor {
  const corridor = findCorridor(place, other);
  if (!corridor) throw new Error(`No corridor joins ${place} and ${other}.`);
  return corridor;
}
