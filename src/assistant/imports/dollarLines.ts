import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';

import { lastRate, readRate } from '../statements/dollarRate';
import { analyseRows } from './expenseComparison';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';

function isInDollars(row: ExpenseImportRow): boolean {
  return row.file.currency === 'USD' && !row.isSkipped && !isRowAlreadyPosted(row);
}

/** What a dollar is worth, where lines wait for that; "kurs 2,600", or a bare figure once it was asked for. */
export function rateFor(words: string, open: ExpenseImportSession): number | null {
  const isBare = /^\W*\d/.test(words);
  const isAsked = open.rows.some(isInDollars) && !(isBare && (open.askedRate === undefined || open.heldEdit));
  return isAsked ? readRate(words) : null;
}

/** All lines in dollars as the shillings that are booked. */
export function inShillings(open: ExpenseImportSession, rate: number): ExpenseImportSession {
  const rows = open.rows.map((row): ExpenseImportRow => {
    if (!isInDollars(row)) return row;
    const { currency: _, ...file } = row.file;
    const total = Math.round(file.total * rate);
    return { ...row, file: { ...file, total, unitPrice: Math.round(total / file.qty) } };
  });
  return analyseRows({ ...open, rows, askedRate: undefined });
}

/** One question for the rate of all lines in dollars; null where there are none. */
export async function askForRate(open: ExpenseImportSession, token: string) {
  const dollars = open.rows.filter(isInDollars);
  if (dollars.length === 0) return null;
  const askedRate = await lastRate(token);
  const sum = dollars.reduce((all, { file }) => all + file.total, 0);
  const proposal = askedRate > 0 ? `rate ${formatWithCents(askedRate)}` : 'rate 2600';
  const last = askedRate > 0 ? ' (ya mwisho kwenye mfumo)' : '';
  const message =
    `Mistari ${dollars.length} iko kwa dola (${formatMoneyWithCents(sum, 'USD')}). Dola moja ni shilingi ngapi? ` +
    `Andika **${proposal}**${last}: yote itabadilishwa kuwa TZS.`;
  return { message, askedRate };
}
