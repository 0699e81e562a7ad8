import { createWholeWordRegex } from './documentWords';

const PLATE = /^[A-Z]{1,3}\d{2,4}[A-Z]{2,4}$/;
const LONGEST_PLATE = 10;
const SHORTEST_PLATE = 5;
/** In longer texts, letters and digits look like a plate by chance. */
const LONGEST_SEARCHED = 24;
/** A line of at most this length contains little more than a plate. */
const LONGEST_LOOSE_LINE = 14;

/** "T123ABC" for "T 123-ABC". The live map compares plates in small letters, with its own `compactPlate`. */
export function compactPlate(text: string): string {
  return text.toUpperCase().replace(/[^A-Z0-9]/g, '');
}

export const TANZANIAN_PLATE = /\bT\s*\d{2,4}\s*[A-Z]{2,4}\b/gi;

/** Prefers a plate at the start of a word. */
export function plateFromValue(value: string): string | undefined {
  // Otherwise, "No. T 230 DVQ" would be read as the plate "NOT230DVQ".
  const [whole] = value.match(TANZANIAN_PLATE) ?? [];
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

/** OCR may put the last letter of a plate at the start of the next line. */
function withLetterOf(line: string, plate: string | undefined): string | undefined {
  const first = compactPlate(line.trim().split(/\s+/)[0] ?? '');
  return plate && !IS_WHOLE.test(plate) && first.length === 1 && PLATE.test(plate + first) ? plate + first : plate;
}

const REGISTRATION =
  /\b(?:registration\b(?:\s*(?:(?:number|num|no)\b|#(?=[a-z0-9])))?|reg\.?\s*(?:(?:number|num|no)\b|#(?=[a-z0-9]))|regn\b\.?(?:\s*(?:number|no)\b)?|immatriculation\b)/i;
const BEFORE_VALUE = /^\s*(?:(?:number|num|no)\b|#)?\s*[:.-]?\s*/i;

/** If some plates have a label, only those count. */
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

/** A policy number contains a digit, so "policy certificate" isn't one. French may follow the label. */
const POLICY_NUMBER =
  /\bpolicy(?:\s*(?:number|no|#))?\.?(?:\s*\/[^\d\n/]{2,20}?)?\s*[:-]?\s*(?=[a-z/-]*\d)([a-z0-9][a-z0-9/-]{8,24})/gi;

export function findPolicyNumbers(text: string): readonly string[] {
  return [...text.matchAll(POLICY_NUMBER)].map(([, number = '']) => number);
}

interface VehiclePlates {
  readonly truckPlate?: string;
  readonly trailerPlate?: string;
}

/** If a document doesn't say which is which, the first plate is the truck's. */
export function readVehiclePlates(text: string): VehiclePlates {
  const [before = '', ...after] = text.split(TANZANIAN_PLATE);
  const plates = (text.match(TANZANIAN_PLATE) ?? []).map(compactPlate);
  // "Truck and trailer: T 103 DQC, T 880 DAB" names both vehicles before the first plate.
  const labels = [before, ...after].map((label) => [...new Set(findVehicleWords(label))]);
  const called = plates.map((_, place) => {
    const own = labels[place] ?? [];
    const isForNext = own.length > 1 && labels[place + 1]?.length === 0;
    return isForNext ? own[0] : (own.at(-1) ?? labels[place - 1]?.[1]);
  });
  const isOnlyTrailer = new Set(plates).size === 1 && labels.flat().every((word) => word === 'trailer');
  const trailer = plates[isOnlyTrailer && labels.flat().length > 0 ? 0 : called.indexOf('trailer')];
  const [truckPlate, another] = new Set(plates.filter((plate) => plate !== trailer));
  return { truckPlate, trailerPlate: trailer ?? another };
}

/** A truck and its trailer, as in "T 476 DMU / T 610 EGW". */
const BESIDE_EACH_OTHER = /\bT ?\d{3} ?[A-Z]{3} ?\/ ?T ?\d{3} ?[A-Z]{3}\b/i;

/** Undefined if the payment was for several trucks. */
export function findOnlyTruckPlate(text: string): string | undefined {
  const { truckPlate = '' } = readVehiclePlates(text);
  const plates = new Set((text.match(TANZANIAN_PLATE) ?? []).map(compactPlate));
  const isWithTrailer = findVehicleWords(text).includes('trailer') || BESIDE_EACH_OTHER.test(text);
  const areOne = plates.size < 2 || (plates.size === 2 && isWithTrailer);
  return areOne && IS_WHOLE.test(truckPlate) ? truckPlate : undefined;
}

export function findVehicleWords(text: string): readonly ('truck' | 'trailer')[] {
  return [...text.matchAll(/\b(?:lorry|truck|(trailer))\b/gi)].map(([, trailer]) => (trailer ? 'trailer' : 'truck'));
}

const VEHICLE_PAPER = createWholeWordRegex(
  'comesa, yellow card, policy, premium, bima, insurance, registration, reg\\.?\\s*no, vehicle type, lorry, trailer, immatriculation',
);

export function isVehicleDocument(text: string): boolean {
  return VEHICLE_PAPER.test(text);
}
