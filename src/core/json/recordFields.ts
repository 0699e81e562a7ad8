import { fieldText, isJsonRecord, type JsonRecord } from './jsonRecord';

/** The fields that may contain a value, in the order in which they are tried. A dot leads into a nested record. */
export type FieldList = readonly (readonly string[])[];

/** Call this once at module level, never inside a loop. */
export function fieldList(...paths: readonly string[]): FieldList {
  return paths.map((place) => place.split('.'));
}

/** The fields of a nested record for a field list, such as "customer.name". */
export function prefixFields(parentPath: string, names: readonly string[]): readonly string[] {
  return names.map((name) => `${parentPath}.${name}`);
}

// These loops go through thousands of rows before a list is shown. They use an index, because an iterator takes twice
// as long until the browser has optimised it.
function valueAt(record: unknown, path: readonly string[] = []): unknown {
  let value = record;
  for (let step = 0; step < path.length; step += 1) {
    if (!isJsonRecord(value)) return undefined;
    value = value[path[step] ?? ''];
  }
  return value;
}

/** The first value that is neither missing nor null. An empty text counts as a value. */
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

/** The first text that isn't empty. Texts for which `skip` returns true are ignored. */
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

/** All fields as texts, including empty ones. */
export function fieldTexts(record: JsonRecord, fields: FieldList): readonly string[] {
  return fields.map((path) => fieldText(valueAt(record, path)));
}

export function joinFilled(texts: readonly (string | null | undefined | false)[], separator: string): string {
  return texts.filter(Boolean).join(separator);
}

export function nestedRecord(record: JsonRecord, name: string): JsonRecord | null {
  const value = record[name];
  return isJsonRecord(value) ? value : null;
}
