import { createStoredEntries } from '@/core/caches/storedEntries';
import { joinFilled } from '@/core/json/recordFields';
import type { DocumentIntake } from '@/records/documents/documentIntake';

/** The oldest keys are dropped. Their cards were recorded long ago. */
const MOST_KEPT = 100;
const PLACE = 'cards';

const kept = createStoredEntries('harbo.handed-cards.v1', (stored) =>
  Array.isArray(stored) ? stored.filter((key) => typeof key === 'string') : null,
);

/** Identifies a card, even if its photo is shared again. Empty if neither a plate nor a document number was read. */
export function vehicleCardKey({ kind, truckPlate, trailerPlate, documentNumber, expiryDate }: DocumentIntake): string {
  const isNamed = Boolean(truckPlate || trailerPlate || documentNumber);
  const facts = [kind, truckPlate, trailerPlate, documentNumber, expiryDate];
  return isNamed
    ? joinFilled(
        facts.map((fact) => fact ?? ''),
        ' ',
      )
    : '';
}

/**
 * The cards that were already handed to a module. A photo with several cards stays in the inbox until all of them were.
 */
export async function loadForwardedCards(): Promise<ReadonlySet<string>> {
  return new Set(await kept.get(PLACE));
}

export async function saveForwardedCard(key: string): Promise<void> {
  await kept.change(PLACE, (keys) => [...(keys ?? []).filter((other) => other !== key), key].slice(-MOST_KEPT));
}
