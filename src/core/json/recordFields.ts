import { fieldText, isJsonRecord, type JsonRecord } from './jsonRecord';

/** Where a fact may stand in a record, in the order of looking; a dot leads into a nested record. */
export type FieldList = readonly (readonly string[])[];

/** Made once beside the reader that uses it, never inside a loop. */
export function fieldList(...places: readonly string[]): FieldList {
  return places.map((place) => place.split('.'));
}

/** These fields of a nested record, as places for a field list. */
export function fieldsOf(place: string, names: readonly string[]): readonly string[] {
  return names.map((name) => `${place}.${name}`);
}

// Before a list shows, these loops go through thousands of rows. They count their steps: an iterator takes twice as long
// until the browser has optimised it, and by then the rows are there.
function valueAt(record: unknown, path: readonly string[] = []): unknown {
  let value = record;
  for (let step = 0; step < path.length; step += 1) {
    if (!isJsonRecord(value)) return undefined;
    value = value[path[step] ?? ''];
  }
  return value;
}

/** The first field that is neither missing nor null. An empty text counts and ends the search. */
export function firstPresent(record: JsonRecord | null | undefined, fields: FieldList): unknown {
  for (let place = 0; place < fields.length; place += 1) {
    const value = valueAt(record, fields[place]);
    if (value !== undefined && value !== null) return value;
  }
  return undefined;
}

export function firstPresentText(record: JsonRecord | null | undefined, fields: FieldList): string {
  return fieldText(firstPresent(record, fields));
}

export function firstPresentRecord(record: JsonRecord, fields: FieldList): JsonRecord | null {
  const value = firstPresent(record, fields);
  return isJsonRecord(value) ? value : null;
}

/** The first field with something in it: empty texts are passed over, and texts that `skip` names. */
export function firstFilledText(
  record: JsonRecord | null | undefined,
  fields: FieldList,
  skip?: (text: string) => boolean,
): string {
  for (let place = 0; place < fields.length; place += 1) {
    const text = fieldText(valueAt(record, fields[place]));
    if (text !== '' && !skip?.(text)) return text;
  }
  return '';
}

/** Every field as text, the empty ones too. */
export function fieldTexts(record: JsonRecord, fields: FieldList): readonly string[] {
  return fields.map((path) => fieldText(valueAt(record, path)));
}

/** The filled ones of some texts, joined. */
export function joinFilled(texts: readonly (string | null | undefined | false)[], separator: string): string {
  return texts.filter(Boolean).join(separator);
}

export function nestedRecord(record: JsonRecord, name: string): JsonRecord | null {
  const value = record[name];
  return isJsonRecord(value) ? value : null;
}
