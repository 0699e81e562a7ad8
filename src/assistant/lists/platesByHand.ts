import { inDigits } from '@/records/documents/photo-text/ocrGlyphs';
import { levenshtein } from '@/records/matching/editDistance';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** "Namba ya gari: T 93% DB®", "Truck T 744 BLK": what stands behind is a plate, whatever a photo has made of the hand that wrote it. */
const BEHIND_LABEL =
  /(?<=\b(?:ga\w?i|lori|truck|vehicle|veh|reg)\b(?:[^\w\n]{0,2}(?:no|na|namba|number)\b)?[^\w\n]{1,4})T ?\S{2,3} ?\S(?: ?\S){0,3}(?!\w)/gi;
/** "s04 DWS", "476 DMU": alone above what was bought for that truck */
const ALONE = /^(?:T ?)?([\dSOIL]{3}) ?([A-Z]{3})$/gim;
const MOST_WRONG = 3;
const IS_WHOLE = /^T\d{3}[A-Z]{3}$/;

interface Written {
  readonly read: string;
  readonly plate: string;
  readonly wrong: number;
}

/** The only truck that is written nearly so; of others, at least one character more would be wrong. */
function nearest(read: string, plates: readonly string[]): Written | undefined {
  const compact = read.replace(/\s/g, '').toUpperCase();
  const [first, second] = plates
    .map((plate) => ({ read, plate, wrong: levenshtein(compact, plate, MOST_WRONG + 1) }))
    .toSorted((one, other) => one.wrong - other.wrong);
  const hasNumber = compact.slice(1, 4) === first?.plate.slice(1, 4);
  // "T3150" has none of its letters.
  const hasLetter = [...compact.slice(4)].some((letter) => first?.plate.slice(4).includes(letter));
  // "T 953 DZX" is a whole plate, and may be somebody else's.
  const most = hasNumber ? MOST_WRONG : IS_WHOLE.test(compact) ? 0 : MOST_WRONG - 1;
  return first && hasLetter && first.wrong <= most && first.wrong < (second?.wrong ?? MOST_WRONG + 1)
    ? first
    : undefined;
}

/** "T 810 DVD 2": what stands behind a plate is none of it. */
function plateBegun(read: string, plates: readonly string[]): Written | undefined {
  const words = read.split(' ');
  return words
    .flatMap((_, at) => nearest(words.slice(0, at + 1).join(' '), plates) ?? [])
    .toSorted((one, other) => one.wrong - other.wrong)[0];
}

/** What people have written by hand where a plate belongs, and the company's truck that it is */
export function platesByHand(
  text: string,
  plates: readonly string[],
): readonly { readonly read: string; readonly truck: string }[] {
  const labelled = (text.match(BEHIND_LABEL) ?? []).flatMap((found) => {
    const { read = '', plate = '', wrong = 0 } = plateBegun(found, plates) ?? {};
    return wrong > 0 ? { read, truck: formatSystemTruckPlate(plate) } : [];
  });
  const alone = [...text.matchAll(ALONE)].flatMap(([read, number = '', letters = '']) => {
    const truck = `T${inDigits(number)}${letters.toUpperCase()}`;
    return plates.includes(truck) ? { read, truck: formatSystemTruckPlate(truck) } : [];
  });
  return [...labelled, ...alone].filter(({ read, truck }) => read !== truck);
}

/** Whether a text may have one */
export const mayHavePlateByHand = (text: string) => [BEHIND_LABEL, ALONE].some((form) => text.match(form) !== null);
