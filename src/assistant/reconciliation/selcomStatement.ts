/*
 * Recognises a statement of the company's payout account and compares it with the books. Once a
 * statement has passed the check on its marks, the comparison loads the booked rows for the days
 * that the file covers, pairs each line with at most one row, and returns one message with what is
 * left over on either side.
 */
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { loadSelcomAccount } from '../answers/records/balances';
import type { BankStatement } from './statementFile';

const SELCOM = /\bselcom\b/i;
const LISTED = 10;

/**
 * The company's Selcom account isn't one of its bank accounts: it pays suppliers, and each payout is booked
 * automatically.
 */
export const isSelcomStatement = ({ marks, metadata }: BankStatement) =>
  !metadata.accountNumber && marks.some((text) => SELCOM.test(text));

const textOf = (day: string, amount: number, name: string) => `• ${day} · ${formatMoneyWhole(amount)} · ${name}`;

/**
 * Shows at most LISTED texts and counts the others: 13 texts give ten and "… na nyingine 3."
 * Without texts, the title is left out too.
 */
function listed(title: string, texts: readonly string[]): readonly string[] {
  const more = texts.length > LISTED ? [`… na nyingine ${texts.length - LISTED}.`] : [];
  return texts.length === 0 ? [] : ['', title, ...texts.slice(0, LISTED), ...more];
}

/** Lists payouts that only the file or only the books have. Null if the server has no Selcom account. */
export async function loadSelcomComparison({ lines }: BankStatement, token: string): Promise<string | null> {
  const days = lines.map(({ date }) => date).sort();
  const account = await loadSelcomAccount(token, { from: days[0] ?? '', to: days.at(-1) ?? '' });
  if (!account) return null;
  let left: readonly JsonRecord[] = readRecords(account.rows).filter(
    ({ transaction_type }) => transaction_type !== 'fee',
  );
  const lacking = lines.flatMap(({ date, narration, debit, credit, unclear }) => {
    const amount = debit || credit || unclear?.size || 0;
    const words = `${narration} ${unclear?.words ?? ''}`;
    const isSame = (row: JsonRecord) =>
      amountOrZero(row.amount) === amount && fieldText(row.date).slice(0, 10) === date;
    // A reference found in the line's words wins over amount and day, so a payout booked on
    // another day still pairs.
    const known =
      left.find(({ reference }) => fieldText(reference) !== '' && words.includes(fieldText(reference))) ??
      left.find(isSame);
    // A row is used up by its line: two equal payouts on one day need two rows, or the second
    // counts as lacking. What remains at the end is only in the books.
    left = left.filter((row) => row !== known);
    return known || amount === 0 ? [] : textOf(date, amount, narration);
  });
  const beside = left.map((row) =>
    textOf(
      fieldText(row.date).slice(0, 10),
      amountOrZero(row.amount),
      fieldText(row.recipient) || fieldText(row.reference),
    ),
  );
  return [
    '🏦 Selcom',
    '',
    lacking.length === 0
      ? `✓ Mistari yote ${lines.length} ipo kwenye vitabu: hakuna cha kuweka.`
      : `⚠️ Mistari ${lacking.length} kati ya ${lines.length} haipo kwenye vitabu.`,
    ...listed('Haipo kwenye vitabu:', lacking),
    ...listed('Ipo kwenye vitabu, lakini haipo kwenye faili:', beside),
  ].join('\n');
}
