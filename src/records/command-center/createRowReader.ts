import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

type Fields = Readonly<Record<string, (value: unknown) => unknown>>;

/**
 * A row in which all fields are optional. Some texts treat a field that the server didn't send differently from an
 * empty one.
 */
type RowOf<Shape extends Fields> = { readonly [Name in keyof Shape]?: ReturnType<Shape[Name]> };

/** Makes a function that reads a row, from one function for each field. */
export function createRowReader<Shape extends Fields>(shape: Shape): (row: JsonRecord) => RowOf<Shape> {
  const fields = Object.entries(shape);
  return (row) => {
    const read: Record<string, unknown> = {};
    for (const [name, readField] of fields) if (row[name] !== undefined) read[name] = readField(row[name]);
    return read as RowOf<Shape>;
  };
}

/** Trimmed. An id that came as a number becomes text. */
export const text = fieldText;

export function number(value: unknown): number | null {
  return typeof value === 'number' && Number.isFinite(value) ? value : null;
}

export function booleanOrNull(value: unknown): boolean | null {
  return typeof value === 'boolean' ? value : null;
}

export function keepRawValue(value: unknown): unknown {
  return value;
}

export function readTextList(value: unknown): readonly string[] {
  return Array.isArray(value) ? value.map(fieldText).filter(Boolean) : [];
}

/** Undefined if the value isn't a list. */
export function createListReader<Row>(
  readRow: (row: JsonRecord) => Row,
): (value: unknown) => readonly Row[] | undefined {
  return (value) => (Array.isArray(value) ? readRecords(value).map(readRow) : undefined);
}
