import { isJsonRecord } from '@/core/json/jsonRecord';

import { type Call, Refusal, readBody } from './call';

/** Checks one value of a request and returns it typed. Throws `InvalidValue` if the value is invalid. */
export type Field<Value> = (sent: unknown, label: string) => Value;

type Fields = Readonly<Record<string, Field<unknown>>>;
/** The values that `readFields` returns for a form. */
export type Values<Form extends Fields> = {
  readonly [Name in keyof Form]: Form[Name] extends Field<infer Value> ? Value : never;
};

/**
 * An invalid value. If it is a list or a record, `parts` has a message for each wrong part: "0.quantity" is the
 * quantity in the first line.
 */
export class InvalidValue extends Error {
  constructor(
    message: string,
    readonly parts: Readonly<Record<string, string>> = {},
  ) {
    super(message);
  }
}

/**
 * Reads and checks the request's fields. The answer lists all errors at once. In a correction, missing fields are taken
 * from `before`.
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
    throw error instanceof InvalidValue ? new Refusal(422, error.message, error.parts) : error;
  }
}

export function record<Form extends Fields>(fields: Form): Field<Values<Form>> {
  return (sent, label) => {
    if (!isJsonRecord(sent)) throw new InvalidValue(`The ${label} is required.`);
    const parts = Object.entries(fields);
    return Object.fromEntries(readParts(parts.map(([name, read]) => [name, () => read(sent[name], labelOf(name))])));
  };
}

/** A list with at least one entry. */
export function listOf<Value>(field: Field<Value>): Field<readonly Value[]> {
  return (sent, label) => {
    if (!Array.isArray(sent) || sent.length === 0) throw new InvalidValue(`Choose at least one ${label}.`);
    const values: Value[] = [];
    readParts(sent.map((one, index) => [String(index), () => values.push(field(one, label))]));
    return values;
  };
}

/** Reads all parts before it throws, so that the error covers every wrong one. */
function readParts(parts: readonly (readonly [name: string, read: () => unknown])[]): unknown[][] {
  const errors: Record<string, string> = {};
  const values = parts.map(([name, read]) => {
    try {
      return [name, read()];
    } catch (error) {
      if (!(error instanceof InvalidValue)) throw error;
      const inside = Object.entries(error.parts);
      if (inside.length === 0) errors[name] = error.message;
      for (const [part, sentence] of inside) errors[`${name}.${part}`] = sentence;
      return [name];
    }
  });
  if (Object.keys(errors).length > 0) throw new InvalidValue('Validation error', errors);
  return values;
}

/** An error at one field, for rules that compare several fields. */
export function wrongField(field: string, sentence: string): Refusal {
  return new Refusal(422, sentence, { [field]: sentence });
}

/** The record whose id is in the request's path. `what` names its kind in the error message, for example "truck". */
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

/** Makes a label for error messages: "supplier_id" becomes "supplier". */
function labelOf(name: string): string {
  return name.replace(/_ids?$/, '').replaceAll('_', ' ');
}

function isMissing(sent: unknown): boolean {
  const isEmpty = typeof sent === 'string' ? !sent.trim() : Array.isArray(sent) && sent.length === 0;
  return isEmpty || sent === undefined || sent === null;
}

export const text: Field<string> = (sent, label) => {
  if (isMissing(sent)) throw new InvalidValue(`The ${label} is required.`);
  if (typeof sent !== 'string' && typeof sent !== 'number') throw new InvalidValue(`The ${label} must be a text.`);
  return String(sent).trim();
};

/** Null if the field is missing or empty. */
export function optional<Value>(field: Field<Value>): Field<Value | null> {
  return (sent, label) => (isMissing(sent) ? null : field(sent, label));
}

/** Uses `fallback` if the field is missing or empty. */
export function orElse<Value>(field: Field<Value>, fallback: Value): Field<Value> {
  return (sent, label) => (isMissing(sent) ? fallback : field(sent, label));
}

/** For corrections: undefined if the field is missing, which means that it doesn't change. */
export function unchanged<Value>(field: Field<Value>): Field<Value | undefined> {
  return (sent, label) => (sent === undefined ? undefined : field(sent, label));
}

/** Drops the undefined fields, so that a correction changes only what was sent. */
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
  if (!isDay(value)) throw new InvalidValue(`The ${label} must be a day such as 2026-03-21.`);
  return value;
};

/** A date, with or without a time. */
export const momentOrDay: Field<string> = (sent, label) => {
  const value = text(sent, label);
  day(value.slice(0, 10), label);
  const time = value.slice(10);
  if (time && (!/^[T ]\d\d:\d\d/.test(time) || Number.isNaN(Date.parse(value)))) {
    throw new InvalidValue(`The ${label} must be a time such as 2026-03-21 14:30.`);
  }
  return value;
};

export const clock: Field<string> = (sent, label) => {
  const value = text(sent, label);
  if (!/^([01]\d|2[0-3]):[0-5]\d$/.test(value)) throw new InvalidValue(`The ${label} must be a time such as 22:00.`);
  return value;
};

/** Any number from 0. */
export const quantity: Field<number> = (sent, label) => {
  const value = Number(text(sent, label));
  if (!(value >= 0 && value < Number.POSITIVE_INFINITY)) throw new InvalidValue(`The ${label} must be a number.`);
  return value;
};

/** An amount of money above 0. */
export const amount: Field<number> = (sent, label) => {
  const value = quantity(sent, label);
  if (value === 0) throw new InvalidValue(`The ${label} must be greater than 0.`);
  return value;
};

/** A whole number from 1. */
export const count: Field<number> = (sent, label) => {
  const value = quantity(sent, label);
  if (!Number.isInteger(value) || value === 0) throw new InvalidValue(`The ${label} must be a whole number from 1.`);
  return value;
};

export const flag: Field<boolean> = (sent, label) => {
  const isSet = [true, 'true', '1', 1].some((yes) => yes === sent);
  if (isSet || isMissing(sent) || [false, 'false', '0', 0].some((no) => no === sent)) return isSet;
  throw new InvalidValue(`The ${label} must be true or false.`);
};

export const file: Field<File> = (sent, label) => {
  if (sent instanceof File) return sent;
  throw new InvalidValue(`The ${label} is required.`);
};

export const email: Field<string> = (sent, label) => {
  const value = text(sent, label);
  if (!/^\S+@\S+\.\S+$/.test(value)) throw new InvalidValue(`${value} is no e-mail address.`);
  return value;
};

/** One of the given words. Upper and lower case don't matter. */
export function oneOf<Word extends string>(...words: readonly Word[]): Field<Word> {
  return (sent, label) => {
    const value = text(sent, label).toLowerCase();
    const word = words.find((each) => each.toLowerCase() === value);
    if (word === undefined) throw new InvalidValue(`The ${label} must be one of: ${words.join(', ')}.`);
    return word;
  };
}

export const currency = oneOf('TZS', 'USD');

/** Takes an id and returns its record. */
export function recordIn<Row extends { readonly id: string }>(rows: readonly Row[]): Field<Row> {
  return (sent, label) => {
    const wanted = text(sent, label);
    const found = rows.find(({ id }) => id === wanted);
    if (!found) throw new InvalidValue(`This ${label} does not exist.`);
    return found;
  };
}

export function idIn(rows: readonly { readonly id: string }[]): Field<string> {
  return (sent, label) => recordIn(rows)(sent, label).id;
}
