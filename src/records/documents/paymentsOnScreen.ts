/*
 * Turns the text of a wallet's screen into expense rows. A line with a day and a clock time marks
 * a payment, and the line directly above it gives the name and the signed amount. Received money
 * counts towards the minimum of amounts, but gives no row.
 */
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { type ExpenseFileRow, wholeFigures } from './expenseFileRow';
import { cellAmount } from './sheetCells';
import { DAY_IN_LINE } from './sheetDays';
import { parseSlipHintsFromText } from './slipHints';

/** "Leo 11:48 - Umetuma", below the name and the amount of each */
const MOMENT = new RegExp(
  String.raw`^\W*(?:leo|today|(jana|yesterday)|(?:${DAY_IN_LINE.source}))\W+\d{1,2}:\d\d\b(.*)$`,
  'i',
);
/**
 * "-TZS 12,500.00" gives the sign "-" and the amount "12,500"; cents are matched but left out, and
 * a figure without a sign gives nothing.
 */
const SIGNED = /([-–−+])\s?(?:(?:tzs|tshs?)\W*)?(\d{1,3}(?:,\d{3})+|\d{3,})(?:\.\d\d)?\W*$/i;
const IS_RECEIVED = /\b(?:umepokea|received|credited|imeingia)\b/i;
const LEAST_PAYMENTS = 3;

/** What a wallet's own screen lists as sent, one below the other; nothing for any other paper. */
export function paymentsOnScreen(text: string): readonly ExpenseFileRow[] {
  const lines = text.split(/[\n\f]/);
  const entries = lines.flatMap((line, at) => {
    const [moment, isYesterday, how = ''] = MOMENT.exec(line) ?? [];
    const title = lines[at - 1] ?? '';
    const [signed = '', sign, amount] = SIGNED.exec(title) ?? [];
    const isReceived = sign === '+' || IS_RECEIVED.test(how);
    return moment === undefined
      ? []
      : [{ at, line, name: title.replace(signed, '').trim(), amount, isYesterday, isReceived }];
  });
  if (entries.filter(({ amount }) => amount).length < LEAST_PAYMENTS) return [];
  const head = parseSlipHintsFromText(lines.slice(0, (entries[0]?.at ?? 1) - 1).join('\n')).date;
  const today = head ?? businessDay();
  return entries.flatMap(({ at, line, name, amount, isYesterday, isReceived }): readonly ExpenseFileRow[] => {
    const total = cellAmount(amount);
    // A date on the line itself wins over "Jana", which counts one day back.
    const own = parseSlipHintsFromText(line).date;
    return isReceived
      ? []
      : [
          {
            rowIndex: at,
            expenseDate: own ?? (isYesterday ? addCalendarDays(today, -1) : today),
            description: name,
            expenseTypeName: 'Expense',
            ...wholeFigures({ qty: 1, unitPrice: total, total }),
            ...{ routeHint: '', truckHint: '', supplierName: '', isPaid: true },
            ...(total > 0 ? { doubt: 'one of several' } : { doubt: 'amount', amounts: [] }),
          },
        ];
  });
}
