import { runInSlices } from '../actions/runInSlices';
import { isJsonRecord, type JsonRecord } from './jsonRecord';

/** Shorter texts are parsed so fast that users don't notice it. */
const LONG = 400_000;
/** Length of one piece: more rows than any screen shows at once. */
const PIECE = 60_000;
/** From texts longer than this, the device first returns only the beginning, about a thousand rows. */
const VERY_LONG = 500_000;
/** After this many cuts in a row that aren't between two rows, the list has probably ended. */
const MOST_MISSES = 12;
const BETWEEN_ROWS = '},{';
/** Marks where rows were taken out because they are already parsed. */
const MARK = '\u0000rows ';

/** Like JSON.parse, but parses long lists in pieces, so that the app still reacts to taps. */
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
        // The cut was inside a row, or after the end of the list.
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

/** Parses a piece of a list. Null if the piece doesn't begin and end between two rows. */
function wholeRows(text: string): readonly unknown[] | null {
  try {
    return JSON.parse(`[${text}]`);
  } catch {
    return null;
  }
}

/** Puts the parsed rows back into the lists that they were taken from. */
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

/**
 * Parses the beginning of a very long text: a record that ends with a list, with only its first rows. Null for others.
 */
export function parseFirstRows(text: string): unknown {
  let end = text.length < VERY_LONG ? -1 : text.indexOf(BETWEEN_ROWS, PIECE);
  for (let misses = 0; end >= 0 && misses < MOST_MISSES; misses += 1) {
    try {
      return JSON.parse(`${text.slice(0, end + 1)}]}`);
    } catch {
      // The cut was inside a row.
      end = text.indexOf(BETWEEN_ROWS, end + 1);
    }
  }
  return null;
}

const ROWS_AT_ONCE = 50;

/** Like JSON.stringify, but writes long lists in pieces, so that the app still reacts to taps. */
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
