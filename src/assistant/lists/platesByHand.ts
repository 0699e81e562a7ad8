import { inDigits } from '@/records/documents/ocrGlyphs';
import { levenshtein } from '@/records/matching/editDistance';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** "Namba ya gari: T 93% DB®", "Truck T 744 BLK": what stands behind is a plate, whatever a photo has made of the hand that wrote it. */
const BEHIND_LABEL =
  /(?<=\b(?:ga\w?i|lori|truck|vehicle|veh|reg)\b(?:[^\w\n]{0,2}(?:no|na|namba|number)\b)?[^\w\n]{1,4})T ?\S{2,3} ?\S(?: ?\S){0,3}(?!\w)/gi;
/** "s04 DWS", "476 DMU": alone above what was bought for that truck */
const ALONE = /^(?:T ?)?([\dSOIL]{3}) ?([A-Z]{3})$/gim;
const MOST_WRONG = 3;
const IS_WHOLE = /^T\d{3}[A-Z]{3}$/;

/** The only truck that is written nearly so; of others, at least one character more would be wrong. */
function nearest(written: string, plates: readonly string[]): string | undefined {
  const compact = written.replace(/\s/g, '').toUpperCase();
  const near = plates
    .map((plate) => ({ plate, wrong: levenshtein(compact, plate, MOST_WRONG + 1) }))
    .toSorted((one, other) => one.wrong - other.wrong);
  const [first, second] = near;
  const hasNumber = first !== undefined && compact.slice(1, 4) === first.plate.slice(1, 4);
  // "T3150" has none of its letters.
  const hasLetter = [...compact.slice(4)].some((letter) => first?.plate.slice(4).includes(letter));
  // "T 953 DZX" is a whole plate, and may be somebody else's.
  const most = hasNumber ? MOST_WRONG : IS_WHOLE.test(compact) ? 0 : MOST_WRONG - 1;
  return first && hasLetter && first.wrong > 0 && first.wrong <= most && first.wrong < (second?.wrong ?? MOST_WRONG + 1)
    ? first.plate
    : undefined;
}

/** What people have written by hand where a plate belongs, and the company's truck that it is */
export function platesByHand(
  text: string,
  plates: readonly string[],
): readonly { readonly read: string; readonly truck: string }[] {
  const labelled = (text.match(BEHIND_LABEL) ?? []).flatMap((read) => {
    const truck = nearest(read, plates);
    return truck ? { read, truck: formatSystemTruckPlate(truck) } : [];
  });
  const alone = [...text.matchAll(ALONE)].flatMap(([read, number = '', letters = '']) => {
    const truck = `T${inDigits(number)}${letters.toUpperCase()}`;
    return plates.includes(truck) ? { read, truck: formatSystemTruckPlate(truck) } : [];
  });
  return [...labelled, ...alone].filter(({ read, truck }) => read !== truck);
}

/** Whether a text may have one */
export const mayHavePlateByHand = (text: string) => [BEHIND_LABEL, ALONE].some((form) => text.match(form) !== null);
