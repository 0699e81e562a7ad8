import { isJsonRecord } from '@/core/json/jsonRecord';

import { type Call, Refusal, readBody } from './call';

/** Reads one value that was sent. What can't be taken is thrown as `Untaken`. */
export type Field<Value> = (sent: unknown, label: string) => Value;

type Fields = Readonly<Record<string, Field<unknown>>>;
/** What a form's fields hold once they are read. */
export type Values<Form extends Fields> = {
  readonly [Name in keyof Form]: Form[Name] extends Field<infer Value> ? Value : never;
};

/** Says what is wrong with a value, or with each of its parts: "0.quantity" is that of the first line. */
export class Untaken extends Error {
  constructor(
    message: string,
    readonly parts: Readonly<Record<string, string>> = {},
  ) {
    super(message);
  }
}

/**
 * What was sent, in the types of its fields. All that is wrong with it is refused together, each at its field. What a
 * correction leaves out is read from the record as it was `before`.
 */
export async function readFields<Form extends Fields>(
  call: Call,
  fields: Form,
  before: object = {},
): Promise<Values<Form>> {
  const sent = { ...before, ...(await readBody(call)) };
  try {
    return record(fields)(sent, 'form');
  } catch (error) {
    throw error instanceof Untaken ? new Refusal(422, error.message, error.parts) : error;
  }
}

export function record<Form extends Fields>(fields: Form): Field<Values<Form>> {
  return (sent, label) => {
    if (!isJsonRecord(sent)) throw new Untaken(`The ${label} is required.`);
    const parts = Object.entries(fields);
    return Object.fromEntries(readParts(parts.map(([name, read]) => [name, () => read(sent[name], labelOf(name))])));
  };
}

/** At least one. */
export function listOf<Value>(field: Field<Value>): Field<readonly Value[]> {
  return (sent, label) => {
    if (!Array.isArray(sent) || sent.length === 0) throw new Untaken(`Choose at least one ${label}.`);
    const values: Value[] = [];
    readParts(sent.map((one, index) => [String(index), () => values.push(field(one, label))]));
    return values;
  };
}

/** Reads every part before it says what is wrong with any. */
function readParts(parts: readonly (readonly [name: string, read: () => unknown])[]): unknown[][] {
  const errors: Record<string, string> = {};
  const values = parts.map(([name, read]) => {
    try {
      return [name, read()];
    } catch (error) {
      if (!(error instanceof Untaken)) throw error;
      const inside = Object.entries(error.parts);
      if (inside.length === 0) errors[name] = error.message;
      for (const [part, sentence] of inside) errors[`${name}.${part}`] = sentence;
      return [name];
    }
  });
  if (Object.keys(errors).length > 0) throw new Untaken('Validation error', errors);
  return values;
}

/** For what only several fields together show. */
export function wrongField(field: string, sentence: string): Refusal {
  return new Refusal(422, sentence, { [field]: sentence });
}

/** The record that the address names, as "truck" for example. */
export function recordAt<Row extends { readonly id: string }>(
  call: Call,
  rows: readonly Row[],
  what: string,
  parameter = 'id',
): Row {
  const found = rows.find(({ id }) => id === call.req.param(parameter));
  if (!found) throw new Refusal(404, `This ${what} no longer exists.`);
  return found;
}

/** "supplier_id" reads "supplier". */
function labelOf(name: string): string {
  return name.replace(/_ids?$/, '').replaceAll('_', ' ');
}

function isMissing(sent: unknown): boolean {
  const isEmpty = typeof sent === 'string' ? !sent.trim() : Array.isArray(sent) && sent.length === 0;
  return isEmpty || sent === undefined || sent === null;
}

export const text: Field<string> = (sent, label) => {
  if (isMissing(sent)) throw new Untaken(`The ${label} is required.`);
  if (typeof sent !== 'string' && typeof sent !== 'number') throw new Untaken(`The ${label} must be a text.`);
  return String(sent).trim();
};

/** Null when nothing was sent, or an emptied field. */
export function optional<Value>(field: Field<Value>): Field<Value | null> {
  return (sent, label) => (isMissing(sent) ? null : field(sent, label));
}

/** What an absent or emptied field means. */
export function orElse<Value>(field: Field<Value>, fallback: Value): Field<Value> {
  return (sent, label) => (isMissing(sent) ? fallback : field(sent, label));
}

/** Undefined when a correction leaves it as it is. */
export function unchanged<Value>(field: Field<Value>): Field<Value | undefined> {
  return (sent, label) => (sent === undefined ? undefined : field(sent, label));
}

/** The fields of a correction that say something new. */
export function known<Values extends object>(
  values: Values,
): { [Name in keyof Values]?: Exclude<Values[Name], undefined> } {
  const said: unknown[][] = Object.entries(values).filter(([, value]) => value !== undefined);
  return Object.fromEntries(said);
}

export function isDay(text: string): boolean {
  return /^\d{4}-\d\d-\d\d$/.test(text) && new Date(`${text}T00:00Z`).toJSON()?.startsWith(text) === true;
}

export const day: Field<string> = (sent, label) => {
  const value = text(sent, label);
  if (!isDay(value)) throw new Untaken(`The ${label} must be a day such as 2026-03-21.`);
  return value;
};

/** A day, also with its time. */
export const momentOrDay: Field<string> = (sent, label) => {
  const value = text(sent, label);
  day(value.slice(0, 10), label);
  const time = value.slice(10);
  if (time && (!/^[T ]\d\d:\d\d/.test(time) || Number.isNaN(Date.parse(value)))) {
    throw new Untaken(`The ${label} must be a time such as 2026-03-21 14:30.`);
  }
  return value;
};

export const clock: Field<string> = (sent, label) => {
  const value = text(sent, label);
  if (!/^([01]\d|2[0-3]):[0-5]\d$/.test(value)) throw new Untaken(`The ${label} must be a time such as 22:00.`);
  return value;
};

/** Any number of what can be counted or measured, 0 as well. */
export const quantity: Field<number> = (sent, label) => {
  const value = Number(text(sent, label));
  if (!(value >= 0 && value < Number.POSITIVE_INFINITY)) throw new Untaken(`The ${label} must be a number.`);
  return value;
};

/** Money that moves or is owed. */
export const amount: Field<number> = (sent, label) => {
  const value = quantity(sent, label);
  if (value === 0) throw new Untaken(`The ${label} must be greater than 0.`);
  return value;
};

/** How often or how many, at least once. */
export const count: Field<number> = (sent, label) => {
  const value = quantity(sent, label);
  if (!Number.isInteger(value) || value === 0) throw new Untaken(`The ${label} must be a whole number from 1.`);
  return value;
};

export const flag: Field<boolean> = (sent, label) => {
  const isSet = [true, 'true', '1', 1].some((yes) => yes === sent);
  if (isSet || isMissing(sent) || [false, 'false', '0', 0].some((no) => no === sent)) return isSet;
  throw new Untaken(`The ${label} must be true or false.`);
};

export const file: Field<File> = (sent, label) => {
  if (sent instanceof File) return sent;
  throw new Untaken(`The ${label} is required.`);
};

export const email: Field<string> = (sent, label) => {
  const value = text(sent, label);
  if (!/^\S+@\S+\.\S+$/.test(value)) throw new Untaken(`${value} is no e-mail address.`);
  return value;
};

/** One of the words that the server knows, whatever their letter case. */
export function oneOf<Word extends string>(...words: readonly Word[]): Field<Word> {
  return (sent, label) => {
    const value = text(sent, label).toLowerCase();
    const word = words.find((each) => each.toLowerCase() === value);
    if (word === undefined) throw new Untaken(`The ${label} must be one of: ${words.join(', ')}.`);
    return word;
  };
}

export const currency = oneOf('TZS', 'USD');

/** The record whose id was sent. */
export function recordIn<Row extends { readonly id: string }>(rows: readonly Row[]): Field<Row> {
  return (sent, label) => {
    const wanted = text(sent, label);
    const found = rows.find(({ id }) => id === wanted);
    if (!found) throw new Untaken(`This ${label} does not exist.`);
    return found;
  };
}

/** The id of a record that exists. */
export function idIn(rows: readonly { readonly id: string }[]): Field<string> {
  return (sent, label) => recordIn(rows)(sent, label).id;
}
