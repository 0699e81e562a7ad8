import { createKeptEntries } from '@/core/caches/keptEntries';
import { joinFilled } from '@/core/json/recordFields';
import type { DocumentIntake } from '@/records/documents/documentIntake';

/** More cards than anybody shares before the first ones are long recorded. */
const MOST_KEPT = 100;
const PLACE = 'cards';

const kept = createKeptEntries('harbo.handed-cards.v1', (stored) =>
  Array.isArray(stored) ? stored.filter((key) => typeof key === 'string') : null,
);

/** Tells a card from others, also when its photo is shared again; empty for a paper that names no vehicle. */
export function cardKey({ kind, truckPlate, trailerPlate, documentNumber, expiryDate }: DocumentIntake): string {
  const isNamed = Boolean(truckPlate || trailerPlate || documentNumber);
  const facts = [kind, truckPlate, trailerPlate, documentNumber, expiryDate];
  return isNamed
    ? joinFilled(
        facts.map((fact) => fact ?? ''),
        ' ',
      )
    : '';
}

/** The cards that went to their module already: a photo with others comes back until all have. */
export async function readHandedCards(): Promise<ReadonlySet<string>> {
  return new Set(await kept.get(PLACE));
}

export async function noteHandedCard(key: string): Promise<void> {
  await kept.change(PLACE, (keys) => [...(keys ?? []).filter((other) => other !== key), key].slice(-MOST_KEPT));
}
