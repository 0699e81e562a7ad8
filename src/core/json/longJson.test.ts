import type { JsonRecord } from './jsonRecord';
import { parseFirstRows, parseLongJson, writeLongJson } from './longJson';

/** Rows with lists and texts inside that look like the boundary between two rows. */
const rows = (count: number, legs: number) =>
  Array.from({ length: count }, (_, id) => ({
    id,
    note: 'from "A"},{"to": B',
    legs: Array.from({ length: legs }, (_leg, leg) => ({ leg, names: [{ leg }, { id }] })),
  }));

const VALUES: readonly (readonly [string, JsonRecord])[] = [
  ['one long list', { success: true, data: rows(4000, 2), message: 'OK' }],
  [
    'several lists',
    { savedAt: 1, payload: { trips: rows(3000, 3), none: [], users: rows(2, 0), invoices: rows(6000, 0) } },
  ],
  ['lists whose names are numbers', { 20: rows(3000, 0), 3: rows(4000, 1) }],
  ['one row with a long list inside', { data: [{ id: 1 }, { id: 2, all: rows(9000, 0) }, { id: 3 }] }],
  ['a long text', { data: [{ text: '[{},{'.repeat(100_000) }] }],
];

it.each(VALUES)('reads and writes %s like the engine does', async (_case, value) => {
  const text = JSON.stringify(value);
  expect(await parseLongJson(text)).toEqual(value);
  expect(await writeLongJson(value)).toBe(text);
});

it('reads the first rows of a very long list alone, and each of them whole', () => {
  const items = rows(9000, 3);
  const first = parseFirstRows(JSON.stringify({ savedAt: 1, items }));
  expect(first).toEqual({ savedAt: 1, items: items.slice(0, Object(first).items.length) });
  expect(parseFirstRows(JSON.stringify({ items: [{ all: items }, { id: 1 }] }))).toBeNull();
});

it('fails for a text that was cut off', async () => {
  const text = JSON.stringify(rows(5000, 2));
  await expect(parseLongJson(text.slice(0, -2))).rejects.toThrow(SyntaxError);
});
