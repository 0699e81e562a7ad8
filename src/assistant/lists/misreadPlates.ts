import type { JsonRecord } from '@/core/json/jsonRecord';
import { TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';
import { formatSystemTruckPlate, normTruckPlate, numberOfPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';

import { mayHavePlateByHand, platesByHand } from './platesByHand';

export interface MisreadPlate {
  /** As a photo shows it */
  readonly read: string;
  readonly truck: string;
  /** It was read rightly, and is the truck's trailer. */
  readonly isTrailer?: true;
}

interface PaperOfTrucks {
  readonly text: string;
  /** Told to whoever has handed the paper in. */
  readonly misread: readonly MisreadPlate[];
}

/** "T 632 DFy": people write the letters of a plate in their own way, and the number tells which truck it is. */
const hasNumberOf = (truck: JsonRecord, plate: string) =>
  numberOfPlate(normTruckPlate(truck.registration_number)) === numberOfPlate(plate);

/** Its trailer or the company that it runs under stands there, too. */
function isOnPaper(truck: JsonRecord, text: string): boolean {
  const trailer = normTruckPlate(truck.trailer_registration_number);
  const company = normalizeAssistantText(readTruckRegistrationName(truck));
  return (
    (trailer !== '' && (text.match(TANZANIAN) ?? []).some((plate) => normTruckPlate(plate) === trailer)) ||
    (company.includes(' ') && normalizeAssistantText(text).includes(company))
  );
}

/** The truck whose trailer is all that can be read of it, or nearly that */
function truckOfTrailer(printed: readonly string[], trucks: readonly JsonRecord[]): readonly MisreadPlate[] {
  const isNamed = trucks.some(({ registration_number }) => printed.includes(normTruckPlate(registration_number)));
  const [found] = [0, 1]
    .map((wrong) =>
      trucks.flatMap((truck) => {
        const trailer = normTruckPlate(truck.trailer_registration_number);
        const read = trailer && printed.find((plate) => levenshtein(trailer, plate, wrong) <= wrong);
        return read ? { read, truck: normTruckPlate(truck.registration_number) } : [];
      }),
    )
    .filter(({ length }) => length > 0);
  const [only, another] = found ?? [];
  return only && !another && !isNamed
    ? [{ read: formatSystemTruckPlate(only.read), truck: formatSystemTruckPlate(only.truck), isTrailer: true }]
    : [];
}

/** "T 249 D6Q": no plate has a figure there. */
const FIGURE_IN_LETTERS = /\bT ?(\d{3}) ?(?=[A-Z]{0,2}\d)([A-Z\d]{3})\b/g;
const LOOKS_LIKE: Readonly<Record<string, string>> = {
  ...{ '0': '[ODQ]', '1': '[IJL]', '2': 'Z', '4': 'A', '5': 'S', '6': 'G', '7': 'T', '8': 'B', '9': '[GQ]' },
};

const BESIDE = new RegExp(String.raw`(${TANZANIAN.source})\W{1,5}(${TANZANIAN.source})`, 'gi');

/** The only truck of the company whose plate looks so. */
function withFiguresRead(text: string, plates: readonly string[]): readonly MisreadPlate[] {
  return [...text.matchAll(FIGURE_IN_LETTERS)].flatMap(([read, number, letters = '']) => {
    const likely = new RegExp(`^T${number}${letters.replace(/\d/g, (figure) => LOOKS_LIKE[figure] ?? figure)}$`);
    const [truck, another] = plates.filter((plate) => likely.test(plate));
    return truck && !another ? [{ read, truck: formatSystemTruckPlate(truck) }] : [];
  });
}

const CALLED_TRAILER = /(?:trailer|trela|\/)\W{0,3}$/i;

/**
 * "T 160 DXJ) T 882 ENP", or "with T 628 EBG" on another line: a truck and its own trailer are one vehicle, whatever stands
 * between them.
 */
function withTrailersNamed(text: string, trucks: readonly JsonRecord[]): string {
  const trailerOf = new Map(
    trucks.map((truck) => [
      normTruckPlate(truck.registration_number),
      normTruckPlate(truck.trailer_registration_number),
    ]),
  );
  const own = new Set((text.match(TANZANIAN) ?? []).flatMap((plate) => trailerOf.get(normTruckPlate(plate)) || []));
  return text
    .replace(BESIDE, (printed, truck: string, trailer: string) =>
      trailerOf.get(normTruckPlate(truck)) === normTruckPlate(trailer) ? `${truck} / ${trailer}` : printed,
    )
    .replace(TANZANIAN, (plate, at: number, whole: string) =>
      own.has(normTruckPlate(plate)) && !CALLED_TRAILER.test(whole.slice(0, at)) ? `trailer ${plate}` : plate,
    );
}

/** "T 103" in a narrow column, with its letters on another line */
const WITHOUT_LETTERS = /\bT ?(\d{3})\b(?! ?[A-Z]{3}\b)/g;

/** The only truck of the company with that number whose letters stand on the paper, too. */
function withLettersFound(text: string, plates: readonly string[]): string {
  const words = new Set(text.match(/\b[A-Z]{3}\b/g));
  return text.replace(WITHOUT_LETTERS, (begun, number: string) => {
    const [truck, another] = plates.filter((plate) => plate.startsWith(`T${number}`) && words.has(plate.slice(-3)));
    return truck && !another ? formatSystemTruckPlate(truck) : begun;
  });
}

/**
 * "T 952 PZX", which is nobody's: where a single truck is written nearly so, and its number or the rest of the paper is that
 * truck's, a photo has misread one character.
 */
export async function withTrucksOfPaper(typed: string, token: string): Promise<PaperOfTrucks> {
  const isPrinted =
    [TANZANIAN, FIGURE_IN_LETTERS, WITHOUT_LETTERS].some((plate) => typed.match(plate)) || mayHavePlateByHand(typed);
  const trucks = isPrinted ? await readTruckList(token).catch(() => []) : [];
  const plates = trucks.map(({ registration_number }) => normTruckPlate(registration_number));
  const asRead = (left: string, { read, truck }: MisreadPlate) => left.replaceAll(read, truck);
  const withFigures = withFiguresRead(typed, plates);
  const begun = withLettersFound(withFigures.reduce(asRead, typed), plates);
  const known = new Set(
    trucks.flatMap((truck) => [truck.registration_number, truck.trailer_registration_number].map(normTruckPlate)),
  );
  const byHand = platesByHand(begun, plates).filter(({ read }) => !known.has(normTruckPlate(read)));
  const text = byHand.reduce(asRead, begun);
  const printed = [...new Set((text.match(TANZANIAN) ?? []).map(normTruckPlate))];
  const likely = printed.flatMap((plate) => {
    const near = known.has(plate)
      ? []
      : trucks.filter((truck) => {
          // "T 744 BLK": written by hand, two letters of T 744 DBK look like others.
          const most = hasNumberOf(truck, plate) ? 2 : 1;
          return levenshtein(normTruckPlate(truck.registration_number), plate, most) <= most;
        });
    const [truck, another] = near;
    return truck && !another && (hasNumberOf(truck, plate) || isOnPaper(truck, text))
      ? {
          read: formatSystemTruckPlate(plate),
          truck: formatSystemTruckPlate(normTruckPlate(truck.registration_number)),
        }
      : [];
  });
  const misread = likely.length > 0 ? likely : truckOfTrailer(printed, trucks);
  const meant = new Map(misread.map(({ read, truck }) => [normTruckPlate(read), truck]));
  return {
    text: withTrailersNamed(
      text.replace(TANZANIAN, (plate) => meant.get(normTruckPlate(plate)) ?? plate),
      trucks,
    ),
    // Who leaves out the "T" is understood.
    misread: [...withFigures, ...byHand.filter(({ read, truck }) => !truck.endsWith(read)), ...misread],
  };
}

/** Whoever names the truck himself needn't hear how a photo shows it. */
export function tellMisread(misread: readonly MisreadPlate[], words: string): string {
  const said = new Set((words.match(TANZANIAN) ?? []).map(normTruckPlate));
  return misread
    .filter(({ truck }) => !said.has(normTruckPlate(truck)))
    .map(
      ({ read, truck, isTrailer }) =>
        `⚠️ ${isTrailer ? `Kwenye picha kuna trela ${read} tu` : `Lori kwenye picha linasomeka "${read}"`}, nimechukua ${truck}. Kama siyo, sema "mstari … lori …".`,
    )
    .join('\n');
}
