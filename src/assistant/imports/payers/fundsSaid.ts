import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  type Payer,
} from '@/assistant/imports/importTypes';
import { wordsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { fundsNamed, hasPaidForUs, withFundsNamed } from '@/assistant/reading/costs/supplierFunds';
import { isPolite } from '@/assistant/reading/yes-no/readAnswer';
import type { Spoken } from '@/assistant/turn/spokenOf';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { wrapped } from '@/core/text/wrapped';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';
import { FUNDS, payerNamed } from './linePayer';

/** How the readers of payers know the funds with the supplier of a line. */
const OWN_FUNDS = 'kutoka salio letu';
export const FROM_THEIR_FUNDS = 'kutoka salio lao';

/** On a paper of Fundi's, "balance ya Fundi" is what has paid it. "Balance ya Tunduma" may be that of a till. */
export function withOwnFunds(words: string, { rows, payers = [] }: Pick<ExpenseImportSession, 'rows' | 'payers'>) {
  const [supplier, another] = new Set(rows.map((row) => (row.supplierId && row.supplierLabel) || ''));
  if (!supplier || another !== undefined) return words;
  // "Sorry, Chalinze", where "balance ya Makambako" was said before
  const name = wordsIn(words).filter((word) => !isPolite(word));
  const isAsked = rows.some(({ paidBy }) => paidBy?.isOfOther);
  if (isAsked && fundsNamed(`balance ${name.join(' ')}`, supplier)?.length) return OWN_FUNDS;
  const clauses = words.split(/([,;.!]\s+)/);
  const isOwed = paymentPlacesIn(words).some(({ is }) => is === 'owed');
  // What an agent has laid out comes off what he holds, unless he is still to get it.
  if (!isOwed && clauses.some((clause) => hasPaidForUs(clause, supplier)))
    return clauses.map((clause) => (hasPaidForUs(clause, supplier) ? OWN_FUNDS : clause)).join('');
  return withFundsNamed(words, supplier, OWN_FUNDS, (name) => payerNamed(payers, name) !== undefined);
}

const TAKES =
  '(?:take|pay|deduct|use|charge|toa|chukua|kata|lipi?a|tumia|(?:tu)?(?:i|zi)?(?:lipi?e|kate|toe)|(?:i|zi)(?:lipi?we|katwe|toke|tolewe)|wa(?:ta|me)(?:i|zi|ya)?(?:kata|toa|chukua))';
/** "Tuna deposit kwao", "we have money with them" */
const LIES_WITH_THEM =
  /(?<!\p{L})(?:tuna\p{L}{0,2}|we have)\s+(?:\p{L}+\s+)?(?:deposit|salio|balance|hela|pesa|akiba|money|funds)\s+(?:\p{L}+\s+)?(?:kwao|kwake|with them|there|pale|huko)(?!\p{L})/iu;
/** "Good, take it from there", "basi toa humo", "ilipwe kutoka hapo" */
const TAKES_THERE = new RegExp(
  wrapped`
    ^(?:\W*(?:good|great|fine|ok(?:ay)?|yes|so|then|sawa|poa|haya|basi|vizuri|ndio)(?!\p{L}))*\W*${TAKES}\s+
    (?:(?:it|them|all|this|these|yote|zote|hizo|hizi|hiyo|pesa|hela|the|money)\s+)*
    (?:(?:from|out of|kutoka|toka|kwenye|kwa|na)\s+)?(?:
      there|(?:that|the)(?:\s+same)?(?:\s+(?:money|balance))?|hapo(?:\s?hapo)?|humo(?:\s?humo)?|huko(?:\s?huko)?|
      (?:hela|pesa|salio|balance)\s+(?:(?:hiyo|hilo|ile)\s?){1,2}|(?:(?:hiyo|hilo|ile)\s?){1,2}\s(?:hela|pesa|salio|balance)
    )\W*$
  `,
  'iu',
);

/** Where the supplier of a list was spoken of last, "there" is what the company has with him. */
export function withFundsPointedAt(words: string, { rows }: ExpenseImportSession, spokenOf: readonly Spoken[]): string {
  const { sort, name = '' } = spokenOf.find((each) => each.sort === 'account' || each.sort === 'supplier') ?? {};
  const isTheirs =
    LIES_WITH_THEM.test(words) || (sort === 'supplier' && rows.every(({ supplierLabel }) => supplierLabel === name));
  if (!isTheirs) return words;
  return words
    .split(/([,;.!]\s+)/)
    .map((clause) =>
      TAKES_THERE.test(name ? clause.replace(name, 'hapo') : clause) ? `zote zimelipwa ${FROM_THEIR_FUNDS}` : clause,
    )
    .join('');
}

/** "Balance ya Makambako", on a paper of Chalinze's: which of them was meant, only its user knows. */
export function namesOtherFunds(words: string, suppliers: readonly string[], payers: readonly Payer[]): boolean {
  const isNobody = (name: string) => name === '' || payerNamed(payers, name) !== undefined;
  return suppliers.some((supplier) => withFundsNamed(words, supplier, '', isNobody) !== words);
}

/** What the company has with the supplier of all lines, where some of them are owed so far. */
export async function fundsBeside(
  token: string,
  { rows, supplierId }: Pick<ExpenseImportSession, 'rows' | 'supplierId'>,
): Promise<number> {
  if (!supplierId || rows.every(({ paidBy }) => paidBy)) return 0;
  const funds = await fetchSupplierFunds(token, supplierId).catch(() => null);
  return funds?.available_amount ?? 0;
}

/** "Acc. balance 8,562,400", where the funds are that and just this cost: its supplier has taken it from them. */
export function paidAsBalanceProves(rows: readonly ExpenseImportRow[], funds: number): readonly ExpenseImportRow[] {
  const isProven = ({ paidBy, file }: ExpenseImportRow) =>
    !paidBy && !file.currency && file.balances?.includes(funds - file.total) === true;
  return rows.map((row) => (isProven(row) ? { ...row, paidBy: FUNDS } : row));
}

/** "On account" is owed, or taken off what the supplier holds: 0 unless that would do for all that nobody has paid. */
export function fundsThatMayPay({ rows, supplierId, funds = 0 }: ExpenseImportSession): number {
  const owed = rows.filter((row) => !row.paidBy && !row.isSkipped && !isRowAlreadyPosted(row));
  const sum = owed.reduce((total, { file }) => total + file.total, 0);
  return sum > 0 && sum <= funds && owed.every((row) => row.supplierId === supplierId) ? funds : 0;
}
