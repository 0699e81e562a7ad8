import { runInSlices } from '../actions/runInSlices';
import { isJsonRecord, type JsonRecord } from './jsonRecord';

/** Shorter texts are read faster than a tap is noticed. */
const LONG = 400_000;
/** More rows than any screen shows at once. */
const PIECE = 60_000;
/** So much the device gives at once of a longer text: a thousand rows, which take longer to read than the first to draw. */
const VERY_LONG = 500_000;
/** After so many cuts in a row that fit no whole rows, the list is taken to have ended. */
const MOST_MISSES = 12;
const BETWEEN_ROWS = '},{';
/** Stands in place of the rows that were read already. */
const MARK = '\u0000rows ';

/** Like JSON.parse, but long lists of records are read piece by piece, and taps go first. */
export async function parseLongJson(text: string): Promise<unknown> {
  return text.length < LONG ? JSON.parse(text) : runInSlices(parseInPieces(text));
}

function* parseInPieces(text: string): Generator<void, unknown> {
  const lists: unknown[][] = [];
  let rest = '';
  let taken = 0;
  let start = text.indexOf('[{');
  while (start >= 0) {
    const rows: unknown[] = [];
    let from = start + 1;
    let end = text.indexOf(BETWEEN_ROWS, from + PIECE);
    for (let misses = 0; end >= 0 && misses < MOST_MISSES; ) {
      const piece = wholeRows(text.slice(from, end + 1));
      yield;
      if (piece) {
        for (const row of piece) rows.push(row);
        from = end + 2;
        end = text.indexOf(BETWEEN_ROWS, from + PIECE);
        misses = 0;
      } else {
        // The cut was inside of a row, or behind the list.
        end = text.indexOf(BETWEEN_ROWS, end + 1);
        misses += 1;
      }
    }
    if (rows.length > 0) {
      rest += `${text.slice(taken, start + 1)}${JSON.stringify(MARK + lists.length)},`;
      lists.push(rows);
      taken = from;
    }
    start = text.indexOf('[{', from + PIECE);
  }
  const whole: unknown = JSON.parse(rest + text.slice(taken));
  yield;
  putBack(new Map(lists.entries()), whole);
  return whole;
}

/** Only text between two rows of one list can be read as a list of its own. */
function wholeRows(text: string): readonly unknown[] | null {
  try {
    return JSON.parse(`[${text}]`);
  } catch {
    return null;
  }
}

/** Puts the rows into the lists from which they were taken. */
function putBack(lists: Map<number, readonly unknown[]>, value: unknown): void {
  if (lists.size === 0 || typeof value !== 'object' || value === null) return;
  if (!Array.isArray(value)) {
    for (const field of Object.values(value)) putBack(lists, field);
    return;
  }
  for (const entry of value) putBack(lists, entry);
  const [mark] = value;
  if (typeof mark !== 'string' || !mark.startsWith(MARK)) return;
  const place = Number(mark.slice(MARK.length));
  const [, ...others] = value.splice(0);
  for (const rows of [lists.get(place) ?? [], others]) for (const row of rows) value.push(row);
  lists.delete(place);
}

/** What a very long text begins with: a record that ends with a list, with only the first rows of it. Or null. */
export function parseFirstRows(text: string): unknown {
  let end = text.length < VERY_LONG ? -1 : text.indexOf(BETWEEN_ROWS, PIECE);
  for (let misses = 0; end >= 0 && misses < MOST_MISSES; misses += 1) {
    try {
      return JSON.parse(`${text.slice(0, end + 1)}]}`);
    } catch {
      // The cut was inside of a row.
      end = text.indexOf(BETWEEN_ROWS, end + 1);
    }
  }
  return null;
}

const ROWS_AT_ONCE = 50;

/** Like JSON.stringify for records that hold long lists: taps go first. */
export async function writeLongJson(record: JsonRecord): Promise<string> {
  const pieces: string[] = [];
  await runInSlices(writeInPieces(record, pieces));
  return pieces.join('');
}

function* writeInPieces(value: unknown, pieces: string[]): Generator<void, void> {
  if (Array.isArray(value) && value.length > ROWS_AT_ONCE) {
    for (let from = 0; from < value.length; from += ROWS_AT_ONCE) {
      pieces.push(from === 0 ? '[' : ',', JSON.stringify(value.slice(from, from + ROWS_AT_ONCE)).slice(1, -1));
      yield;
    }
    pieces.push(']');
  } else if (isJsonRecord(value) && Object.values(value).some((field) => typeof field === 'object')) {
    let separator = '{';
    for (const [name, field] of Object.entries(value)) {
      if (field === undefined) continue;
      pieces.push(separator, JSON.stringify(name), ':');
      yield* writeInPieces(field, pieces);
      separator = ',';
    }
    pieces.push(separator === '{' ? '{}' : '}');
  } else {
    pieces.push(JSON.stringify(value));
  }
}
