import { wrapped } from '@/core/text/wrapped';
import type { FigureRole } from '@/records/documents/amounts/figureRoles';
import { paidOfTotal } from '@/records/documents/amounts/paidOfTotal';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { hiddenNumbersIn } from '@/records/documents/own-accounts/hiddenNumbers';
import { isLikelyCash } from '@/records/documents/taught/likelyCash';
import { withNothingPaid } from './paidNothing';
import { settlementOf } from './paperState';

const PAYING_ACCOUNT = wrapped`
  funded\s+(?:from|by)|(?:from|paying|source|debit(?:ed)?|charged)\s+(?:account|a\/c|wallet)|
  (?:account|a\/c|wallet)\s+(?:debited|charged)|akaunti\s+(?:iliyo(?:tozwa|katwa|lipa)|inayolipa)
`;
const CAME_FROM = String.raw`(?:(?:(?:i|zi|ya)me)?toka|kutoka|from|chanzo|source|paid\s+(?:from|by|out\s+of)|(?:i|zi|ya)melipwa\s+(?:na|kutoka))`;
/** "Debit account 06619236980", "Paid from 01891625371", "Kutoka: Petty cash Dar"; a load may come "from Dar", too. */
const SOURCE = new RegExp(
  wrapped`
    ^\W*(?:
      (?:${PAYING_ACCOUNT})\b\W*(\w.*)|
      ${CAME_FROM}\b\W*
      ((?=(?!(?:0|255)[67]\d{8}\b)\d{8}|.*\b(?:cash(?! (?:sale|bill|memo|receipt))|petty|float|till)\b)\w.*)
    )$
  `,
  'im',
);
/** "CARD **** 1411 FUEL FLOAT": the company's, where it has paid the company's cost */
const OF_CARD = /^\W*(?:[a-z]+ )?card\b\W*(?:no\b\W*)?[*•x][*•x\s-]*\d{4}\b.*$/im;
/** "Paid from A/C ending 6980", "kutoka ****6980", on a paper that was paid; "credited" tells where money went. */
const TELLS_PAYER =
  /^(?!.*\b(?:to|into|kwenda|credited|received)\b).*\b(?:card|kadi|visa|master ?card|paid|transfer|debit(?:ed)?|from|kutoka|\w*lipwa)\b/i;
const hiddenPayerOn = (paper: string) =>
  paper.split('\n').find((line) => TELLS_PAYER.test(line) && hiddenNumbersIn(line).length > 0);
/** Whoever writes one has paid it out of a till. */
const VOUCHER = /\bpetty\s+cash(?=\s+(?:payment\s+)?voucher\b)/i;
export const tillOnVoucher = (paper: string): string | undefined => VOUCHER.exec(paper)?.[0];
/** "Selcom Business, payout wallet, payout details": whose screen it is has paid. A shop that Selcom collects for prints its name, too. */
const PAID_OUT = /\b(selcom)\b[\s\S]*\bpay-?out\b/i;

const CASH = String.raw`(?:cash|(?:fedha\s+)?taslimu|esp[eè]ces)`;
const WAY = wrapped`
  (?:
    ${CASH}|(?:(?:bank|debit|credit|visa|fuel|fleet)\s+)?card|kadi|visa|(?:bank\s+)?transfer|
    (?:mobile|e)[\s-]*money|m-?pesa|cheque|hundi
  )
`;
/** "TZS 20,000", and right below it "Fedha taslimu": a ticket has no word for its total. */
const BELOW_TOTAL = String.raw`(?<=^\W*(?:total|jumla)\b[\s\S]*\n|\d,\d{3}(?:\.\d\d)?(?:\s?/[=-])?[^\S\n]*\n)`;
/** "Malipo: taslimu Mkusanyaji: POS 14": a field ends with its line, or where another begins that is no other way to pay. */
const END_OF_FIELD = String.raw`(?:\W*$|\s+(?!${WAY}|credit|mkopo|bank|benki)[a-z]+(?:\s[a-z]+)?\s?:)`;
/** "CASH 330,000", "Paid in cash", "Imelipwa taslimu", "MODE CASH", "Cash [X]": out of somebody's hand, whoever had it from which till */
const IN_CASH = new RegExp(
  wrapped`
    ^\W*${CASH}\W*(?:(?:tzs|tshs?|usd|zmw)\W*)?[1-9]|\bcash\s*[[(]\s*x\s*[\])]|
    \b(?:paid|in full|mode|payment|malipo|\w*lipw?a|paiement|r[eè]glement|pay[eé]e?)\W+(?:(?:in|by|kwa|ya|en)\W+)?${CASH}(?:${END_OF_FIELD}|\W*[.;]\s)|
    ${BELOW_TOTAL}\W*${CASH}\W*$
  `,
  'im',
);

/** "TOTAL 120,000, CASH 150,000, CHANGE 30,000": whoever gave more than it costs has got the rest back. */
function isChangeGiven(paper: string): boolean {
  const figures = figuresIn(paper);
  const printed = new Set(figures.map(({ amount }) => amount));
  const paid = figures.flatMap(({ role, amount }) => (role === undefined || role === 'total' ? amount : []));
  return figures.some(({ role, amount }) => role === 'handed' && paid.some((each) => printed.has(amount - each)));
}

/** "Amelipa 000, bado 000", "Balance ,000": a part was paid, though nobody can read how much. */
const PART_UNREAD =
  /\b(?:balance|baki|bado|due|outstanding|deni|rest)\b\W*(?:(?:tzs|tshs?)\W*)?(?:\d{0,2}[^\s\w,.]\d{0,2},|0?,|(?<![\d,.]))000\b/i;

/** "Advance paid", above "Balance", with a stamp over what stands behind both */
const PARTS_COVERED =
  /^\W*(?:advance|kianzio|(?:amount )?paid)\b[^\d\n]*\n(?:[^\d\n]*\n)?\W*(?:balance|baki|salio)\b(?!.*(?:,\d{3}|\b0))/im;

export const isPartUnread = (paper: string) => PART_UNREAD.test(paper) || PARTS_COVERED.test(paper);

/** "Balance due 202,500", "Bado nadai 150,000" */
const REST_OWED = /\b(?:balance due|still due|outstanding|remaining|bado|baki)\b\D{0,12}[1-9][\d,]*(?:,\d{3}|\.\d\d)/i;

const WHOLE: readonly (FigureRole | undefined)[] = ['total', 'due'];
const PART: readonly (FigureRole | undefined)[] = ['moved', 'advance'];
/** A bank's fee makes a total a little larger than what was paid. */
const LESS_THAN_WHOLE = 0.9;

/** "Amount due 448,400, paid 200,000" */
function isLessPaid(paper: string): boolean {
  const figures = figuresIn(paper);
  const [whole = 0, paid = 0] = [WHOLE, PART].map((roles) =>
    Math.max(0, ...figures.flatMap(({ role, amount }) => (roles.includes(role) ? amount : []))),
  );
  return paid > 0 && paid < LESS_THAN_WHOLE * whole;
}

/** "Jumla 380,000, Adv 200 Msigwa": whoever writes an advance below the total has not paid all of it, in whatever units he counts. */
const ADVANCE_BELOW =
  /^[^\w\n]*(?:total|jumla)\b\D{0,12}(\d[\d,]*\d).*\n(?:[\s\S]*\n)?[^\w\n]*(?:adv(?:ance)?|kianzio)\b[^\d\n]{0,20}(\d[\d,]*\d)/im;

function isAdvancePaid(paper: string): boolean {
  const [whole = 0, advance = 0] = (ADVANCE_BELOW.exec(paper) ?? [])
    .slice(1)
    .map((sum) => Number(sum.replaceAll(',', '')));
  return advance > 0 && advance < whole;
}

type Payment = Pick<ExpenseFileRow, 'isPaid' | 'mayBePaid' | 'paidFrom'>;

function payerOn(paper: string): string | undefined {
  const [, account, till] = SOURCE.exec(paper) ?? [];
  // "06619236980 (TZS Current)"
  const [number] = /\b\d{8,}\b/.exec(account ?? '') ?? [];
  const named =
    number ?? account ?? till ?? OF_CARD.exec(paper)?.[0] ?? tillOnVoucher(paper) ?? PAID_OUT.exec(paper)?.[1];
  return named?.trim() ?? (IN_CASH.test(paper) || isChangeGiven(paper) ? 'cash' : hiddenPayerOn(paper)?.trim());
}

/** Whether a cost was paid, and out of what: nothing for one that is owed. */
export function paymentOnPaper(printed: string): Payment {
  const paper = withNothingPaid(printed.replaceAll('\f', '\n'));
  const isPart = paidOfTotal(paper) !== undefined;
  if (isPartUnread(paper) || (!isPart && (isLessPaid(paper) || isAdvancePaid(paper)))) return { mayBePaid: true };
  const settled = settlementOf(printed);
  // "Balance due" on a bill of which nothing was paid is all of it.
  if (settled === 'owed') return {};
  if (!isPart && REST_OWED.test(paper)) return { mayBePaid: true };
  const paidFrom = payerOn(paper) ?? (settled === 'paid' && isLikelyCash(printed) ? 'cash' : undefined);
  if (paidFrom) return { paidFrom, isPaid: true };
  return settled === 'paid' || isPart ? { isPaid: true } : { mayBePaid: true };
}
