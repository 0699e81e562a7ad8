import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { DAY_IN_LINE } from './sheetDays';
import { parseSlipHintsFromText } from './slipHints';

/** What the screen of a bank or a wallet lists of one payment. */
export interface ListedPayment {
  /** Its line, from 0. */
  readonly at: number;
  readonly name: string;
  /** As printed; missing where it can't be read. */
  readonly amount?: string;
  readonly day: string;
  readonly details: string;
  readonly isReceived: boolean;
}

interface PaymentList {
  /** Whose they are. */
  readonly account?: string;
  readonly payments: readonly ListedPayment[];
}

/** "Leo 11:48 - Umetuma", "28 Dec 2026 - Escort Kasumbalesa", below the name and the amount of each */
const MOMENT = new RegExp(
  // The day has numbered groups of its own, and stands first.
  String.raw`^\W*(?:(?:${DAY_IN_LINE.source})|leo|today|(?<yesterday>jana|yesterday))(?:\W+(?<time>\d{1,2}:\d\d)(?:\s?[ap]m)?\b)?(?<more>.*)$`,
  'i',
);
const SIGNED = /([-–−+])\s?(?:(?:tzs|tshs?)\W*)?(\d{1,3}(?:,\d{3})+(?:\.\d\d)?|\d{3,}(?:\.\d\d)?)\W*$/i;
const IS_RECEIVED = /\b(?:umepokea|received|credited|imeingia)\b/i;
/** Tells nothing more. */
const ONLY_MOVED =
  /^(?:ume[a-z]+|ku(?:tuma|pokea|lipa)(?: pesa)?|lipa (?:kwa )?(?:namba|simu)|sent|received|paid)\W*$/i;
const LEAST_PAYMENTS = 3;
const NUMBER_OF_ACCOUNT = /(?<!\d)\d{8,}(?!\d)/;

/** Null for any other paper. */
export function readPaymentList(text: string): PaymentList | null {
  const lines = text.split(/[\n\f]/);
  const found = lines.flatMap((line, at) => {
    const moment = MOMENT.exec(line);
    const title = lines[at - 1] ?? '';
    const [signed = '', sign, amount] = SIGNED.exec(title) ?? [];
    const { time, yesterday, more = '' } = moment?.groups ?? {};
    // "29 Desemba 2026 - Salio TSh 118,260" stands above all of them.
    if (!moment || !(amount || time)) return [];
    const details = more.replace(/^\W+/, '');
    const isReceived = sign === '+' || IS_RECEIVED.test(details);
    // A photo may have read the amount as a line of its own.
    const name = title.replace(signed, '').trim() || (lines[at - 2] ?? '').trim();
    return [{ at, line, name, amount, details, isReceived, isYesterday: yesterday }];
  });
  if (found.filter(({ amount }) => amount).length < LEAST_PAYMENTS) return null;
  const head = lines.slice(0, (found[0]?.at ?? 1) - 1).join('\n');
  const today = parseSlipHintsFromText(head).date ?? businessDay();
  const payments = found.map(({ line, isYesterday, ...payment }) => {
    const own = parseSlipHintsFromText(line).date;
    return { ...payment, day: own ?? (isYesterday ? addCalendarDays(today, -1) : today) };
  });
  return { account: NUMBER_OF_ACCOUNT.exec(head)?.[0], payments };
}

/** What the slip of each payment on a list would say; none for any other paper. */
export function slipsOfList(text: string): readonly string[] {
  const { account, payments = [] } = readPaymentList(text) ?? {};
  return payments.map(({ name, amount = '', day, details, isReceived }) =>
    [
      `${isReceived ? 'You have received' : 'You have paid'} ${amount}`,
      `${isReceived ? 'From' : 'To'}: ${name}`,
      `Date: ${day}`,
      ...(details && !ONLY_MOVED.test(details) ? [`Details: ${details}`] : []),
      ...(account ? [`${isReceived ? 'Credit' : 'Debit'} account: ${account}`] : []),
    ].join('\n'),
  );
}
