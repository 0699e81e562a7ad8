/*
 * Turns the tagged lines of a bank's message into rows with one column each for debit, credit and
 * balance, which the reader of tables can take. The lines are first gathered into fields, because
 * a text may run over several lines; then balances and movements become rows in their order.
 * Without an account (25) and an opening balance (60) the result is null, and readStatement tries
 * the next form.
 */
import type { Row } from '@/records/statements/tableHeadings';

const TAG = /^:(\d\d)[A-Z]?:(.*)$/;
/** "C261015USD30146,00" */
const BALANCE = /^([CD])(\d{6})([A-Z]{3})(\d+,\d*)/;
/** "2610171017D15,00NCHGNONREF//PW170314"; "RC" takes a credit back. */
const LINE = /^(\d{6})(?:\d{4})?(R?)([CD])[A-Z]?(\d+,\d*)/;
const END = /^-\}?$/;

const amountIn = (digits = '') => Number(digits.replace(',', '.'));
const dayIn = (digits = '') => `20${digits.slice(0, 2)}-${digits.slice(2, 4)}-${digits.slice(4, 6)}`;

/** Each tag with its text, which may run over several lines. */
function fieldsIn(lines: readonly string[]): readonly { readonly tag: string; readonly text: string }[] {
  const fields: { tag: string; text: string }[] = [];
  let isOpen = false;
  for (const line of lines.map((each) => each.trim())) {
    const [, tag, text = ''] = TAG.exec(line) ?? [];
    const last = fields.at(-1);
    // A line without a tag continues the field before it, until "-" or "-}" closes the message;
    // what follows is dropped up to the next tag.
    isOpen = tag !== undefined || (isOpen && !END.test(line));
    if (tag) fields.push({ tag, text });
    else if (isOpen && last) fields.splice(-1, 1, { ...last, text: `${last.text} ${line}`.trim() });
  }
  return fields;
}

/** The message in which banks send a statement to each other (940), as a table; null for anything else. */
export function rowsOfSwiftMessage(lines: readonly string[]): readonly Row[] | null {
  const fields = fieldsIn(lines);
  const account = fields.find(({ tag }) => tag === '25')?.text;
  if (!account || !fields.some(({ tag }) => tag === '60')) return null;
  const currency = fields.flatMap(({ text }) => BALANCE.exec(text)?.[3] ?? [])[0];
  const rows = fields.flatMap(({ tag, text }, at): readonly Row[] => {
    const [, side, day, , size] = BALANCE.exec(text) ?? [];
    const isOpening = tag === '60';
    if (size && (isOpening || tag === '62')) {
      // A debit balance is below zero: "D261015USD300,00" gives -300.
      const balance = amountIn(size) * (side === 'D' ? -1 : 1);
      return [[dayIn(day), isOpening ? 'Opening balance' : 'Closing balance', '', '', balance]];
    }
    const [, on, isReversed, way, amount] = tag === '61' ? (LINE.exec(text) ?? []) : [];
    if (!amount) return [];
    const next = fields[at + 1];
    const told = next?.tag === '86' ? next.text.replace(/\?\d\d/g, ' ').trim() : '';
    // An R turns the side around: "C" alone is money in, while "RC" makes both comparisons false,
    // hence equal, and goes out.
    const isOut = (way === 'D') === !isReversed;
    return [[dayIn(on), told, isOut ? amountIn(amount) : '', isOut ? '' : amountIn(amount), '']];
  });
  return [
    [`Account No: ${account}`],
    [`Currency: ${currency}`],
    ['Date', 'Details', 'Debit', 'Credit', 'Balance'],
    ...rows,
  ];
}
