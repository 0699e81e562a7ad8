import { isTown } from '@/assistant/answers/logistics/places';
import { IN_SWAHILI } from '@/assistant/answers/reading/bothLanguages';
import { monthsIn } from '@/assistant/reading/amounts-days/months';
import { readRequest } from '@/assistant/requests/readRequest';
import { formatWithCents } from '@/core/money/moneyText';
import { capitalized } from '@/core/text/codeWords';
import { costKindIn } from '@/records/expenses/costKind';
import { textWords } from '@/records/matching/mentions';
import type { BillToPay } from '@/records/payroll/billPayment';
import type { BillsPaid } from '@/records/payroll/billSubmission';
import { dayNumber, OFFICE, type Payment } from './paymentsInBooks';

/**
 * What stands in the books to be paid, or was paid: a bill of the office's month, what was spent for an owner, a salary, an approved
 * request. Plain data: it lies on the device beside the line that pays it.
 */
export type Due = {
  readonly id: string;
  /** Below a verb: "bili ya RENT YARD". */
  readonly title: string;
  /** What it is for. */
  readonly name: string;
  /** Its month, or the day since which it is owed. */
  readonly since: string;
  /** What a payment of it comes to. */
  readonly amount: number;
  readonly paidOn?: string;
  /** Who gets it, where it is no bill; empty where several people are paid at once, and only their sum tells it. */
  readonly payee?: string;
  /** Only what these lists hold can be paid by hand. */
  readonly toPay?: BillToPay;
  /** Where else it is paid, and stays open until then: "mishahara ya 2026-12". */
  readonly list?: string;
};

/** So many letters of a word tell which one it is: "Safari Track" has sold the tracking. */
const LEAST_ALIKE = 5;
/** What was spent for somebody may be paid some weeks later. */
const MOST_DAYS_LATER = 45;

const wordsOf = (text: string) => textWords(text).map(({ word }) => word);

/** "Kodi ya yadi" is the "RENT YARD" of the books, and "walinzi" are guards. */
function saysTheSame(name: string, said: string): boolean {
  const named = wordsOf(name).flatMap((word) => [word, ...(IN_SWAHILI.get(word) ?? [])]);
  const [town, other] = [name, said].map((text) => wordsOf(text).filter(isTown));
  if (town?.length && other?.length && !other.some((each) => town.includes(each))) return false;
  const isAlike = (one: string, other: string) =>
    one === other || (one.length >= LEAST_ALIKE && one.slice(0, LEAST_ALIKE) === other.slice(0, LEAST_ALIKE));
  if (wordsOf(said).some((word) => word.length > 3 && named.some((each) => isAlike(each, word)))) return true;
  const kind = costKindIn(name);
  if (kind && kind === costKindIn(said)) return true;
  const { says } = readRequest(name);
  return [...readRequest(said).says].some((each) => says.has(each));
}

/** Was it due when the money went out? */
function isOfTime({ since, payee }: Due, day: string, words: string): boolean {
  if (payee !== undefined && since.length > 7) {
    const later = dayNumber(day) - dayNumber(since);
    return later >= -3 && later <= MOST_DAYS_LATER;
  }
  const named = monthsIn(words);
  return payee !== undefined || (named.length > 0 ? named.includes(Number(since.slice(5))) : day.startsWith(since));
}

/** Of the same time and amount, and for the same: the payment is this one's, and with a plain withdrawal, somebody would pay it again. */
export function paysDue({ owner = OFFICE, day, amount, words = '' }: Payment, due: Due): boolean {
  if (amount !== due.amount || !isOfTime(due, day, words)) return false;
  if (due.payee === undefined) return owner === OFFICE && saysTheSame(due.name, words);
  const said = new Set(wordsOf(words));
  return wordsOf(due.payee).every((word) => said.has(word));
}

/** Smaller sums are paid for this and that. */
const LEAST_TELLING = 50_000;

/**
 * A bill of the month that is still open, and of just this amount, or that has all of its name in the payment's words: nobody but its
 * user knows whether the payment was for it.
 */
export function mayPayDue({ owner = OFFICE, day, amount, words = '' }: Payment, dues: readonly Due[]): Due | undefined {
  const said = wordsOf(words);
  const isNamed = ({ name }: Due) =>
    wordsOf(name).every((word) => said.some((each) => each === word || IN_SWAHILI.get(word)?.includes(each)));
  const [only, another] = dues.filter(
    (due) =>
      due.toPay && due.payee === undefined && isOfTime(due, day, words) && (due.amount === amount || isNamed(due)),
  );
  return another || owner !== OFFICE || amount < LEAST_TELLING ? undefined : only;
}

/** A line that is about to be booked, and leaves something open that it may have paid. */
interface LeavesOpen {
  readonly line: number;
  readonly amount: number;
  /** The list that still has it as unpaid: "mishahara ya 2026-12". */
  readonly staysOpen?: string;
  readonly mayPay?: Due;
}

/** Above the yes: what somebody would pay again, since these lines don't settle it. */
export function tellStillOpen(booked: readonly LeavesOpen[]): readonly string[] {
  const lists = [...new Set(booked.flatMap(({ staysOpen }) => staysOpen ?? []))];
  const inLists = lists.map((list) => {
    const count = booked.filter(({ staysOpen }) => staysOpen === list).length;
    return `⚠️ Mistari ${count} ipo kwenye ${list}, na bado haijalipwa hapo: isilipwe tena.`;
  });
  const bills = booked.flatMap(({ line, amount, mayPay }) => {
    if (!mayPay) return [];
    const { title, since, name } = mayPay;
    const bill = `⚠️ ${capitalized(title)}, ${since} (${formatWithCents(mayPay.amount)}), bado haijalipwa`;
    return mayPay.amount === amount
      ? `${bill}: ni mstari ${line}? Sema "mstari ${line} ni ${name}".`
      : `${bill}, na mstari ${line} hauifungi: isilipwe mara mbili.`;
  });
  return [...inLists, ...bills];
}

/** What each payment pays; one due stands for one of them. */
export function duesPaid(payments: readonly (Payment | null)[], dues: readonly Due[]): readonly (Due | undefined)[] {
  const left = [...dues];
  return payments.map((payment) => {
    const at = payment ? left.findIndex((due) => paysDue(payment, due)) : -1;
    return at < 0 ? undefined : left.splice(at, 1)[0];
  });
}

export function duePaid({ name, since, payee, toPay }: Due, { day, accountId, words }: Payment): BillsPaid {
  return {
    payment: {
      paid_on: day,
      batch_reference: words ?? name,
      funding_kind: 'bank',
      funding_id: accountId,
      extras: toPay ? [toPay.part] : [],
    },
    rows: toPay ? [toPay.row] : [],
    month: payee === undefined ? since : '',
  };
}
