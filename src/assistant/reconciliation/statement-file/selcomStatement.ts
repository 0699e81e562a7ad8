import { moduleTitle } from '@/assistant/actions/moduleAccess';
import { readSelcom } from '@/assistant/answers/records/accounts-debts/balances';
import { readAwaitingPayment } from '@/assistant/answers/records/costs-invoices/payRequests';
import { isTill } from '@/assistant/reading/names/till';
import { onlyNamed } from '@/assistant/reading/words-left/wordAccount';
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { scoreAccount } from './accountSaid';
import type { BankStatement } from './statementFile';
import { closingBalanceFromUpload } from './statementRows';

const SELCOM = /(?<!\p{L})selcom(?!\p{L})/iu;
const LISTED = 10;
const NOT_HERE =
  'Sijaweka kitu: kitabu cha Selcom hakiandikwi kwa mkono, kila malipo huingia yenyewe yanapotumwa kutoka kwenye mfumo. ' +
  `Haya yatafute kwa namba yake kwenye ${moduleTitle('selcom-disbursement')}. Kama yalitumwa nje ya mfumo, aliyelipwa bado ` +
  `anaonekana anadai: rekebisha salio lake kwenye ${moduleTitle('supplier-balances')}, asilipwe mara ya pili.`;
const OF_REQUEST = /\bPR-\d{3,}\b/i;

/** An approved request that a payout names is still to be paid, as far as the books know. */
async function requestsPaid(lines: readonly BankReconLine[], token: string): Promise<readonly string[]> {
  const named = lines.flatMap((line) => OF_REQUEST.exec(line.narration)?.[0].toUpperCase() ?? []);
  const awaiting = named.length > 0 ? await readAwaitingPayment(token).catch(() => []) : [];
  return awaiting.flatMap(({ display_reference, payee }) =>
    named.includes(fieldText(display_reference))
      ? `${fieldText(display_reference)} (${fieldText(payee)}) bado linasubiri malipo: liandike kuwa limelipwa kwenye ${moduleTitle('requests-approvals')}, lisilipwe mara ya pili.`
      : [],
  );
}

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

const sizeOf = ({ debit, credit, unclear }: BankReconLine) => debit || credit || unclear?.size || 0;
const isNamed = ({ reference }: JsonRecord, { narration, words = narration }: BankReconLine) =>
  fieldText(reference) !== '' && words.includes(fieldText(reference));
/** "SLC903315977", of "SLC854657320": it has a reference of its own. */
const isOther = ({ reference }: JsonRecord, { narration, words = narration }: BankReconLine) =>
  /\d/.test(fieldText(reference)) && words.split(/\s+/).some((word) => formOf(word) === formOf(fieldText(reference)));
const formOf = (text: string) => text.replace(/\d/g, '0');
const isAsMuch = ({ amount }: JsonRecord, line: BankReconLine) => readableAmount(amount) === sizeOf(line);

/** From the surest to the least sure. A fee has the reference of its payout. */
const IN_BOOKS: readonly ((row: JsonRecord, line: BankReconLine) => boolean)[] = [
  (row, line) => isNamed(row, line) && isAsMuch(row, line),
  (row, line) => isNamed(row, line) && !isFee(row),
  (row, line) => isAsMuch(row, line) && fieldText(row.date).slice(0, 10) === line.date && !isOther(row, line),
];

/** Which payouts only one side has. Null where the server has no such account. */
export async function tellOfSelcom({ lines }: BankStatement, token: string): Promise<string | null> {
  const days = lines.map(({ date }) => date).sort();
  const account = await readSelcom(token, { from: days[0] ?? '', to: days.at(-1) ?? '' });
  if (!account) return null;
  const known = new Map<BankReconLine, JsonRecord>();
  const isLeft = (row: JsonRecord) => ![...known.values()].includes(row);
  const rows = recordsIn(account.rows);
  // What has its reference is no other one's, though that may have cost as much.
  for (const isOf of IN_BOOKS) {
    for (const line of lines.filter((each) => !known.has(each))) {
      const row = rows.find((each) => isLeft(each) && isOf(each, line));
      if (row) known.set(line, row);
    }
  }
  const lacking = lines.flatMap((line) => {
    const amount = sizeOf(line);
    if (known.has(line) || amount === 0) return [];
    return { text: textOf(line.date, amount, line.narration), moved: line.credit - line.debit };
  });
  // Not every file lists them.
  const others = rows.filter((row) => isLeft(row) && !isFee(row));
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
  const ofRequests = await requestsPaid(
    lines.filter((line) => !known.has(line)),
    token,
  );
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
    ...(ofRequests.length > 0 ? ['', ...ofRequests.map((text) => `• Ombi ${text}`)] : []),
  ].join('\n');
}
