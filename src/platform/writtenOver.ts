import { brightnessAt, type Pixels } from './boxMeans';

/** How much ink a digit takes beside a zero. Of a "1", each typeface has another share. */
const INK_OF: Readonly<Record<string, number>> = {
  ...{ 0: 1, 2: 0.9, 3: 0.9, 4: 0.88, 5: 0.95, 6: 1.05, 7: 0.75, 8: 1.15, 9: 1.05 },
};
/** How wide a sign is beside a digit. */
const WIDTH_OF: Readonly<Record<string, number>> = { ',': 0.5, '.': 0.5, '/': 0.6, '=': 1.1 };

/** Of the pixels of a word, so many are no brighter than its ground. */
const GROUND = 0.85;
/** The grain of a picture is so much darker than its ground. */
const GRAIN = 12;
/** Columns with less of the most ink lie beside the word. */
const BESIDE = 0.08;
/** A blurred or crooked amount has zeros that differ by more. */
const ALIKE = 0.25;
/** Two digits on top of each other have so much more ink than one. */
const TWICE_WRITTEN = 1.4;

/** The ink in each column of a word, without what lies beside it. */
function inkIn({ data, width, height }: Pixels): readonly number[] {
  const brightness = Array.from({ length: width * height }, (_, at) => brightnessAt(data, 4 * at));
  const ground = brightness.toSorted((a, b) => a - b)[Math.floor(GROUND * brightness.length)] ?? 0;
  const columns = Array.from({ length: width }, () => 0);
  for (const [at, each] of brightness.entries()) {
    columns[at % width] = (columns[at % width] ?? 0) + Math.max(0, ground - each - GRAIN);
  }
  const least = BESIDE * Math.max(...columns);
  const isInk = (ink: number) => ink > least;
  return columns.slice(columns.findIndex(isInk), columns.findLastIndex(isInk) + 1);
}

/** Stands for a digit that nobody can read. */
const UNREADABLE = '#';

/**
 * An amount without its digits that were written over others: readers see one of the two, and are sure of it. Its zeros tell how
 * much ink a digit takes there.
 */
export function withoutWrittenOver(text: string, pixels: Pixels): string {
  const columns = inkIn(pixels);
  const signs = [...text];
  const widths = signs.map((sign) => WIDTH_OF[sign] ?? 1);
  const scale = columns.length / widths.reduce((sum, width) => sum + width, 0);
  let end = 0;
  const inks = signs.map((sign, at) => {
    const start = end;
    end += scale * (widths[at] ?? 0);
    const ink = columns.slice(Math.floor(start), Math.ceil(end)).reduce((sum, each) => sum + each, 0);
    return ink / (INK_OF[sign] ?? Number.POSITIVE_INFINITY);
  });
  const zeros = inks.filter((_, at) => signs[at] === '0').sort((a, b) => a - b);
  const usual = zeros[Math.floor(zeros.length / 2)] ?? 0;
  const areAlike = zeros.length > 1 && zeros.every((ink) => Math.abs(ink - usual) < ALIKE * usual);
  return areAlike
    ? signs.map((sign, at) => ((inks[at] ?? 0) > TWICE_WRITTEN * usual ? UNREADABLE : sign)).join('')
    : text;
}
