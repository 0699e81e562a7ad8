import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { moduleTitle } from '../actions/moduleAccess';
import { readSelcom } from '../answers/records/balances';
import { isTill } from '../reading/till';
import { onlyNamed } from '../reading/wordAccount';
import { scoreAccount } from './accountSaid';
import type { BankStatement } from './statementFile';
import { closingBalanceFromUpload } from './statementRows';

const SELCOM = /(?<!\p{L})selcom(?!\p{L})/iu;
const LISTED = 10;
const NOT_HERE =
  'Sijaweka kitu: kitabu cha Selcom hakiandikwi kwa mkono, kila malipo huingia yenyewe yanapotumwa kutoka kwenye mfumo. ' +
  `Haya yatafute kwa namba yake kwenye ${moduleTitle('selcom-disbursement')}. Kama yalitumwa nje ya mfumo, aliyelipwa bado ` +
  `anaonekana anadai: rekebisha salio lake kwenye ${moduleTitle('supplier-balances')}, asilipwe mara ya pili.`;
const isFee = ({ transaction_type }: JsonRecord) => transaction_type === 'fee';

/**
 * The company's account there isn't one of its banks: suppliers are paid out of it, and each payout books itself. A till
 * may have its own wallet there, which the file or its user names.
 */
export function isOfSelcom(
  { marks, metadata }: BankStatement,
  { said, title }: { readonly said: string; readonly title: string },
  accounts: readonly JsonRecord[],
): boolean {
  const namesBank = accounts.some((account) => scoreAccount(account, said) > 0);
  const names = namesBank ? marks : [...marks, said, title];
  const tills = accounts.map(({ account_name }) => fieldText(account_name)).filter(isTill);
  // "Selcom-till-28-29Dec.pdf": of which till, its user is asked.
  const isOfTill = /(?<!\p{L})till(?!\p{L})/iu.test(title) || [said, ...marks].some((text) => onlyNamed(text, tills));
  return !metadata.accountNumber && !isOfTill && names.some((text) => SELCOM.test(text));
}

const textOf = (day: string, amount: number, name: string) => `• ${day} · ${formatMoneyWhole(amount)} · ${name}`;

function listed(title: string, texts: readonly string[]): readonly string[] {
  const more = texts.length > LISTED ? [`… na nyingine ${texts.length - LISTED}.`] : [];
  return texts.length === 0 ? [] : ['', title, ...texts.slice(0, LISTED), ...more];
}

/** Which payouts only one side has. Null where the server has no such account. */
export async function tellOfSelcom({ lines }: BankStatement, token: string): Promise<string | null> {
  const days = lines.map(({ date }) => date).sort();
  const account = await readSelcom(token, { from: days[0] ?? '', to: days.at(-1) ?? '' });
  if (!account) return null;
  let left: readonly JsonRecord[] = recordsIn(account.rows);
  const lacking = lines.flatMap(({ date, narration, debit, credit, unclear }) => {
    const amount = debit || credit || unclear?.size || 0;
    const words = `${narration} ${unclear?.words ?? ''}`;
    const isNamed = ({ reference }: JsonRecord) => fieldText(reference) !== '' && words.includes(fieldText(reference));
    const isAsMuch = (row: JsonRecord) => readableAmount(row.amount) === amount;
    // A fee has the reference of its payout.
    const known =
      left.find((row) => isNamed(row) && isAsMuch(row)) ??
      left.find((row) => isNamed(row) && !isFee(row)) ??
      left.find((row) => isAsMuch(row) && fieldText(row.date).slice(0, 10) === date);
    left = left.filter((row) => row !== known);
    return known || amount === 0 ? [] : { text: textOf(date, amount, narration), moved: credit - debit };
  });
  // Not every file lists them.
  const others = left.filter((row) => !isFee(row));
  const beside = others.map((row) =>
    textOf(
      fieldText(row.date).slice(0, 10),
      readableAmount(row.amount),
      fieldText(row.recipient) || fieldText(row.reference),
    ),
  );
  const moved = lacking.reduce((sum, each) => sum + each.moved, 0);
  const closing = closingBalanceFromUpload(lines);
  // A payout since then may be in one of them.
  const booked = [account.closing_balance, account.stored_balance]
    .map(readableAmount)
    .find((balance) => closing !== null && others.length === 0 && moved !== 0 && closing - balance === moved);
  return [
    '🏦 Selcom',
    '',
    lacking.length === 0
      ? `✓ Mistari yote ${lines.length} ipo kwenye vitabu: hakuna cha kuweka.`
      : `⚠️ Mistari ${lacking.length} kati ya ${lines.length} haipo kwenye vitabu.`,
    ...listed(
      'Haipo kwenye vitabu:',
      lacking.map(({ text }) => text),
    ),
    ...listed('Ipo kwenye vitabu, faili haina:', beside),
    ...(closing === null || booked === undefined
      ? []
      : [
          '',
          `Selcom ndiyo sahihi: ina ${formatMoneyWhole(closing)}, vitabu vina ${formatMoneyWhole(booked)}. Tofauti ya ${formatMoneyWhole(Math.abs(moved))} ni mistari hiyo hasa.`,
        ]),
    ...(lacking.length > 0 ? ['', NOT_HERE] : []),
  ].join('\n');
}
