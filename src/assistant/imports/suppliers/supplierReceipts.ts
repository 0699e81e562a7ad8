import type { ExpenseImportSession, LinePayer, Payer } from '@/assistant/imports/importTypes';
import { payerNamed } from '@/assistant/imports/payers/linePayer';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { addCalendarDays } from '@/core/time/calendarDays';
import { leadingDay } from '@/core/time/leadingDay';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

/** "2026-10-12 payment received TZS 1,500,000", "2026-10-14 acompte reçu USD 500" */
const RECEIPT = /^(20\d\d-\d\d-\d\d)\b.*\b(?:TZS|USD) ([\d,]+)$/;
const CAME_FROM =
  /\b(?:(?:i|zi|ya|tu)li(?:zi|i)?(?:toka|lipa|tuma)(?:\s+(?:kwenye|na|kwa|kutoka))?|kutoka|toka|(?:came |was (?:sent |paid )?)?from)\s+(\D+)$/i;
/** Between the day of a payment and that on which it is written down. */
const MOST_DAYS = 3;

interface Receipt {
  readonly text: string;
  readonly day: string;
  readonly amount: number;
}

export function receiptsIn(credits: readonly string[]): readonly Receipt[] {
  return credits.flatMap((text) => {
    const [, day, total = ''] = RECEIPT.exec(text) ?? [];
    return day ? { text, day, amount: Number(total.replaceAll(',', '')) } : [];
  });
}

/**
 * What a supplier says that they received, and their funds here don't have. Where these have none of it, the supplier is
 * paid in another way, unless they take their costs off just these funds.
 */
export async function missingReceipts(
  token: string,
  supplierId: string | undefined,
  credits: readonly string[],
  areTakenOff: boolean,
): Promise<readonly string[]> {
  const receipts = receiptsIn(credits);
  const funds =
    supplierId && receipts.length > 0 ? await fetchSupplierFunds(token, supplierId).catch(() => null) : null;
  if (!funds) return [];
  const left: JsonRecord[] = [...funds.bank_topups, ...funds.in_transfered_balance, ...funds.balance_history];
  const missing = receipts.filter(({ day, amount }) => {
    const [from, to] = [-MOST_DAYS, MOST_DAYS].map((days) => addCalendarDays(day, days));
    const at = left.findIndex((entry) => {
      const booked = leadingDay(entry.date);
      return Math.abs(amountValue(entry.amount) - amount) < 1 && booked >= (from ?? day) && booked <= (to ?? day);
    });
    if (at >= 0) left.splice(at, 1);
    return at < 0;
  });
  return areTakenOff || missing.length * 2 < receipts.length ? missing.map(({ text }) => text) : [];
}

/** Costs are paid, and money is sent, or given to somebody: "tuliituma leo kutoka operations", "tuliwapa jana" */
const SENT =
  /(?<!\p{L})(?:tu|ni)(?:li|me)(?:\p{L}{0,3}tum(?:a|ia)|(?:sha)?wa(?:pa|wekea))(?!\p{L})|(?<!\p{L})(?:we|i) (?:sent|transferred|wired|gave|advanced)(?!\p{L})/iu;

/** "Ile 1.5m ilitoka fuel float": what a supplier says that they received, as the top-up that the books lack. */
export function topupOf(
  words: string,
  { credits = [], missingCredits = [], supplierLabel, isStatement }: ExpenseImportSession,
): string | null {
  const said = withoutDays(words).trim();
  const receipts = receiptsIn(missingCredits.length > 0 ? missingCredits : credits);
  const [received, ...others] = SENT.test(said) ? receipts : [];
  const [amount = others.length > 0 ? undefined : received?.amount, another] = readNamedAmounts(said).flatMap(
    ({ value }) => value ?? [],
  );
  const account = CAME_FROM.exec(said.replace(/\s+(?:tarehe|date|on)\W*$/i, ''))?.[1]
    ?.split(/[,;]\s/)[0]
    ?.trim();
  if (!isStatement || !supplierLabel || !amount || another || !account) return null;
  const [only, other] = receipts.filter((receipt) => receipt.amount === amount);
  const day = readReplyDate(words) ?? (other ? undefined : only?.day);
  return only && day ? `topup ${supplierLabel} ${amount} kutoka ${account} tarehe ${day}` : null;
}

/** What a top-up is being written for isn't offered again. */
export function withTopupAsked(topup: string, open: ExpenseImportSession): ExpenseImportSession {
  const [asked] = receiptsIn(open.missingCredits ?? []).filter(({ amount }) => topup.includes(` ${amount} kutoka `));
  return asked ? { ...open, missingCredits: open.missingCredits?.filter((text) => text !== asked.text) } : open;
}

const ACCOUNT_NUMBER = /^\d{8,}$/;

/** The account that a text names by its number, or by all words behind the first: "Deposit HARBO operations" */
function accountIn(text: string, payers: readonly Payer[]): LinePayer | undefined {
  const isNumbered = ({ words }: Payer) => words.some((word) => ACCOUNT_NUMBER.test(word) && text.includes(word));
  return payers.find(isNumbered) ?? payerNamed(payers, text.replace(/^\W*\p{L}+\s/u, ''));
}

/** "Deposit HARBO a/c 06619236980": where their own paper tells what has sent it, only a yes to the top-up is lacking. */
export function topupsNamed({ missingCredits = [], supplierLabel, payers = [] }: ExpenseImportSession) {
  return receiptsIn(missingCredits).flatMap(({ text, day, amount }) => {
    const account = accountIn(text.slice(day.length).replace(/\S+ [\d,]+$/, ''), payers);
    if (!account || !supplierLabel || !text.includes('TZS')) return [];
    const order = `topup ${supplierLabel} ${amount} kutoka ${account.label} tarehe ${day}`;
    return { told: `⚠ Topup hii bado haipo kwenye vitabu. Iweke: "${order}".`, order };
  });
}

/** "Tuliituma kutoka operations, iingie pia. Mafuta yakatwe kwenye balance yetu": a top-up, and what is said of the lines beside it. */
export function topupApart(words: string, open: ExpenseImportSession) {
  const sentences = words.split(/(?<=\p{L}{2})[.;]\s+/u);
  const [sent, another] = sentences.filter((sentence) => topupOf(sentence, open) !== null);
  const topup = sent && !another ? topupOf(sent, open) : null;
  return topup && { topup, rest: sentences.filter((sentence) => sentence !== sent).join('. ') };
}

/** "Hiyo milioni 5 ni nini?", of what the supplier has received: no line is of that amount. */
export function tellReceived(words: string, { credits = [], rows, fileName }: ExpenseImportSession): string | null {
  const [amount, another] = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  const isAsked = amount !== undefined && another === undefined && hasQuestionWord(words);
  const found = receiptsIn(credits).find((receipt) => receipt.amount === amount);
  if (!isAsked || !found || rows.some(({ file }) => file.total === amount)) return null;
  return `Kwenye ${fileName}: ${found.text}. Ni pesa waliyopokea, si gharama. Kama bado haipo kwenye vitabu, sema ilitoka akaunti gani: "tuliituma kutoka …".`;
}
