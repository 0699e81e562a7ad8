import { ALERT } from '@/records/documents/payment-proof/bankAlerts';
import { inDigits } from '@/records/documents/photo-text/ocrGlyphs';
import { wholeWords } from '@/records/documents/wholeWords';

const PLATE = /^[A-Z]{1,3}\d{2,4}[A-Z]{2,4}$/;
const LONGEST_PLATE = 10;
const SHORTEST_PLATE = 5;
/** In a longer text, letters and digits look like a plate by chance. */
const LONGEST_SEARCHED = 24;
/** A line that holds little else than a plate. */
const LONGEST_LOOSE_LINE = 14;

export function compactPlate(text: string): string {
  return text.toUpperCase().replace(/[^A-Z0-9]/g, '');
}

const MAY_BE_PLATE = /\bT ?([\dOQILSBZ]{3}) ?([A-Z\d]{3})\b/g;
const OF_VEHICLE = /(?:\b(?:ve[a-z]{1,2}icle|veh|reg|gari|lori|truck|trailer)\b[^\n]{0,16}|\n\W*|^\W*)$/i;
/** No plate here has an "O". */
const LETTERS: Readonly<Record<string, string>> = { 0: 'D', 1: 'L', 2: 'Z', 5: 'S', 6: 'G', 8: 'B' };

/** Only there, "T 742 026" is T742DZG. */
const IN_FIELD = /\b(?:reg|vehicle|gari|lori|truck)\b(?:\.? ?no)?[^\n\da-z]{0,4}$/i;

/** "Gari 315 DXS", where a photo has lost the "T" */
const WITHOUT_T =
  /(?<=\b(?:vehicle|veh|reg|gari|lori|truck|lorry)\b(?:\.? no)?[^\na-z\d]{1,4})(\d{3}) ?(?!TZS|TSH|USD|LTS|PCS|KGS)([A-Z]{3})\b/gi;

/** The letters of a plate here; what else stands behind a figure is a place, a unit or a currency. */
export const LETTERS_OF_PLATE = String.raw`(?!(?:ADD|ALL|AND|BAG|BAL|BIF|BOX|BTL|CAN|CDF|CTN|DAR|DAY|DOZ|DSM|EUR)\b)[A-E][A-Z]{2}\b`;

/** On the next line, only such letters are its end: "Truck: T 876" may stand above "Job: Puncture". */
export const TANZANIAN = new RegExp(
  String.raw`\bT\s*\d{2,4}(?:[^\S\n]*[A-Z]{2,4}\b|\s*${LETTERS_OF_PLATE})(?!\s*:)`,
  'gi',
);

/** "7379 DMG", "1 221 DVF", "1.726 DLK": photos take the "T" in front for a figure or a stroke. */
const T_AS_FIGURE = new RegExp(String.raw`(?<![\w.,/-])[17Il|](?:\.(?=\d))?(?= ?\d{3} ?${LETTERS_OF_PLATE})`, 'g');

/** What a picture shows, with the "T" of its plates. */
export const withPlatesBegun = (seen: string) => seen.replace(T_AS_FIGURE, 'T');

/** "VEHICLE: T93808Q" is T938DBQ: which of them are letters, their place says. */
export function withReadPlates(text: string): string {
  return text
    .replace(WITHOUT_T, 'T $1 $2')
    .replace(MAY_BE_PLATE, (printed, digits: string, letters: string, at: number) => {
      const end = letters.replace(/\d/g, (digit) => LETTERS[digit] ?? digit);
      const isMisread = /\D/.test(digits) || /\d/.test(letters);
      // "TOLL FEE" is none.
      const hasLetters = /[A-Z]/.test(letters) || IN_FIELD.test(text.slice(0, at));
      const isPlate = isMisread && /\d.?\d/.test(digits) && hasLetters && /^[A-Z]{3}$/.test(end);
      return isPlate && OF_VEHICLE.test(text.slice(0, at)) ? `T${inDigits(digits).replace(/Z/g, '2')}${end}` : printed;
    });
}

/** The first plate that begins with a word of a value, however it is spaced, else one inside it. */
export function plateFromValue(value: string): string | undefined {
  // "No. T 230 DVQ" has another one in it.
  const [whole] = value.match(TANZANIAN) ?? [];
  if (whole) return compactPlate(whole);
  const words = value.split(/\s+/).map(compactPlate);
  const found = words.flatMap((_, start) => plateAtStart(words.slice(start)) ?? []);
  return found[0] ?? plateInside(compactPlate(value));
}

function plateAtStart(words: readonly string[]): string | undefined {
  let joined = '';
  let plate: string | undefined;
  for (const word of words) {
    if (joined.length + word.length > LONGEST_PLATE || (word.length > 1 && PLATE.test(joined))) break;
    joined += word;
    if (PLATE.test(joined)) plate = joined;
  }
  return plate;
}

function plateInside(text: string): string | undefined {
  if (text.length > LONGEST_SEARCHED) return undefined;
  for (let start = 0; start + SHORTEST_PLATE <= text.length; start += 1) {
    for (let length = LONGEST_PLATE; length >= SHORTEST_PLATE; length -= 1) {
      const piece = text.slice(start, start + length);
      if (piece.length === length && PLATE.test(piece)) return piece;
    }
  }
  return undefined;
}

const IS_WHOLE = /^T\d{3}[A-Z]{3}$/;

/** The last letter of a plate may have slipped to the beginning of the next line. */
function withLetterOf(line: string, plate: string | undefined): string | undefined {
  const first = compactPlate(line.trim().split(/\s+/)[0] ?? '');
  return plate && !IS_WHOLE.test(plate) && first.length === 1 && PLATE.test(plate + first) ? plate + first : plate;
}

const REGISTRATION =
  /\b(?:registration\b(?:\s*(?:(?:number|num|no)\b|#(?=[a-z0-9])))?|reg\.?\s*(?:(?:number|num|no)\b|#(?=[a-z0-9]))|regn\b\.?(?:\s*(?:number|no)\b)?|immatriculation\b)/i;
const BEFORE_VALUE = /^\s*(?:(?:number|num|no)\b|#)?\s*[:.-]?\s*/i;

/** The plates of a paper in their order: those with a label, else those that stand alone on a line. */
export function platesInDocument(text: string): readonly string[] {
  const lines = text.split('\n');
  const labelled: string[] = [];
  const loose: string[] = [];
  for (const [index, line] of lines.entries()) {
    const label = REGISTRATION.exec(line);
    const plate = label
      ? labelledPlate(line.slice(label.index + label[0].length), lines[index + 1] ?? '', lines[index + 2] ?? '')
      : compactPlate(line).length <= LONGEST_LOOSE_LINE && plateFromValue(line);
    if (plate) (label ? labelled : loose).push(plate);
  }
  return [...new Set(labelled.length > 0 ? labelled : loose)];
}

function labelledPlate(afterLabel: string, next: string, afterNext: string): string | undefined {
  const value = afterLabel.replace(BEFORE_VALUE, '');
  const beside = plateFromValue(value);
  if (beside) return withLetterOf(next, beside);
  const begun = compactPlate(value);
  const broken = /^[A-Z]{1,3}$/.test(begun) ? plateFromValue(`${begun} ${next}`) : undefined;
  const isLoose = compactPlate(next).length <= LONGEST_LOOSE_LINE;
  return withLetterOf(afterNext, broken ?? (isLoose ? plateFromValue(next) : undefined));
}

/** A number has a digit: "policy certificate" names none. French may stand between: "Policy No / Police No: …". */
const POLICY_NUMBER =
  /\bpolicy(?:\s*(?:number|no|#))?\.?(?:\s*\/[^\d\n/]{2,20}?)?\s*[:-]?\s*(?=[a-z/-]*\d)([a-z0-9][a-z0-9/-]{8,24})/gi;

export function policyNumbersIn(text: string): readonly string[] {
  return [...text.matchAll(POLICY_NUMBER)].map(([, number = '']) => number);
}

interface VehiclePlates {
  readonly truckPlate?: string;
  readonly trailerPlate?: string;
}

/** "Ufundi wa malori, trela", at the head of a garage's receipt, calls nothing so that stands further below. */
const LINES_OF_LABEL = 3;
const labelAt = (text: string) => text.split('\n').slice(-LINES_OF_LABEL).join('\n');

/** "T 928 DVC + trela", "na trela yake": it was there, too, and the plate is the truck's. */
const WITH_TRAILER = /(?<=[+&]|\b(?:na|and|with)\b)\s*(?:trailer|tr?ela)\b(?!\W*T ?\d)/gi;

/** The truck and the trailer of a single paper, as it calls them; else the first plate is the truck's. */
export function vehiclesIn(printed: string): VehiclePlates {
  const text = printed.replace(WITH_TRAILER, '');
  const [before = '', ...after] = text.split(TANZANIAN);
  const plates = (text.match(TANZANIAN) ?? []).map(compactPlate);
  // "Truck and trailer: T 103 DQC, T 880 DAB" names both in front of the first one.
  const labels = [before, ...after].map((label) => [...new Set(vehicleWordsIn(labelAt(label)))]);
  const called = plates.map((_, place) => {
    const own = labels[place] ?? [];
    // "Truck / Trailer T 919 DBP / T 426 EZZ", of which a photo has lost the first word
    if (own.at(-1) === 'trailer' && /^\s*\/\s*$/.test(after[place] ?? '')) return 'truck';
    if (place > 0 && labels[place - 1]?.at(-1) === 'trailer' && /^\s*\/\s*$/.test(after[place - 1] ?? ''))
      return 'trailer';
    const isForNext = own.length > 1 && labels[place + 1]?.length === 0;
    // "Dealers in trailers and tanks. Gari: T 103 DNG": the only one is the truck's.
    if (isForNext && plates.length === 1) return 'truck';
    return isForNext ? own[0] : (own.at(-1) ?? labels[place - 1]?.[1]);
  });
  const isOnlyTrailer = new Set(plates).size === 1 && labels.flat().every((word) => word === 'trailer');
  const trailer = plates[isOnlyTrailer && labels.flat().length > 0 ? 0 : called.indexOf('trailer')];
  const [truckPlate, another, third] = new Set(plates.filter((plate) => plate !== trailer));
  // A list has a truck on each of its lines.
  if (third && !trailer) return {};
  return { truckPlate, trailerPlate: trailer ?? another };
}

/** "T 476 DMU / T 610 EGW", "T 879 DTL + T 143 EEF" */
const BESIDE_EACH_OTHER = /\bT ?\d{3} ?[A-Z]{3} ?[/+] ?T ?\d{3} ?[A-Z]{3}\b/i;

/** The truck that a payment was for; none where it was for several. */
export function onlyTruckIn(text: string): string | undefined {
  const { truckPlate = '' } = vehiclesIn(text);
  const plates = new Set((text.match(TANZANIAN) ?? []).map(compactPlate));
  const isWithTrailer = vehicleWordsIn(text).includes('trailer') || BESIDE_EACH_OTHER.test(text);
  const areOne = plates.size < 2 || (plates.size === 2 && isWithTrailer);
  return areOne && IS_WHOLE.test(truckPlate) ? truckPlate : undefined;
}

/** What the paper calls its vehicles, in order. */
export function vehicleWordsIn(text: string): readonly ('truck' | 'trailer')[] {
  return [
    ...text.matchAll(/\b(?:lorry|truck|lori|gari|horse|camion|tracteur|(trailer|tr?ela|(?:semi-?)?remorque))\b/gi),
  ].map(([, trailer]) => (trailer ? 'trailer' : 'truck'));
}

const VEHICLE_PAPER = wholeWords(
  'comesa, yellow card, policy, premium, bima, insurance, registration, reg\\.?\\s*no, vehicle type, lorry, trailer, immatriculation',
);

/** A cheque, or what a bank has moved: an insurer's name only tells who was paid. */
const OF_PAYMENT = new RegExp(String.raw`\bor (?:order|bearer)\b|${ALERT}`, 'i');

export function isVehicleDocument(text: string): boolean {
  return VEHICLE_PAPER.test(text) && !OF_PAYMENT.test(text);
}
