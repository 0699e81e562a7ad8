/*
 * Answers a typed question, in Swahili or English, with a short Swahili text built from the
 * records. The question is put in lower case and tested against one topic after another, and the
 * first match returns, so the order of the tests decides what an ambiguous question means.
 * Spending comes first, then named banks, debtors, invoices and suppliers, and last the general
 * counts and balances.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { sumOf } from '../listPages';
import type { Records } from '../records/records';
import { debtors } from './debts';

/** From the first to the last day, counted back from today. */
const PERIODS: readonly (readonly [words: RegExp, first: number, last: number])[] = [
  [/jana|yesterday/, 1, 1],
  [/(wiki|week).*(iliyopita|last)|last week/, 13, 7],
  [/wiki|week/, 6, 0],
  [/(mwezi|month).*(uliopita|last)|last month/, 59, 30],
  [/mwezi|month/, 29, 0],
  [/leo|today/, 0, 0],
];

/** What the company's assistant answers, in small: balances, debts, costs and counts. Empty for all else. */
export function askedFigures(records: Records, asked: string): string {
  const question = asked.toLowerCase();
  // Only the first word of a name has to occur in the question, so "bima" is enough for Bima
  // Salama Insurance. It is a substring test and also matches inside a longer word.
  const isNamed = (name: string) => question.includes(name.toLowerCase().split(' ', 1)[0] ?? name);
  const { invoices, trucks, suppliers, bankAccounts, customers, expenses } = records;

  if (/tumetumia|matumizi|gharama|spen[dt]|expense/.test(question)) {
    // The first matching period wins, which is why the patterns for last week and last month stand
    // before those for week and month. Without a period in the question, the defaults 29 and 0
    // cover the last 30 days including today.
    const [, first = 29, last = 0] = PERIODS.find(([words]) => words.test(question)) ?? [];
    const [from, to] = [first, last].map((days) => addCalendarDays(businessDay(), -days));
    // The days are compared as text, with both ends included. For last week, 13 and 7 give seven
    // days.
    const spent = expenses.filter(({ expense_date: day, is_qa }) => !is_qa && `${from}` <= day && day <= `${to}`);
    const total = formatMoneyWhole(sumOf(spent, ({ total_amount }) => total_amount));
    return `Matumizi ${from === to ? from : `${from} – ${to}`}: ${total} · expense ${spent.length}.`;
  }
  const accounts = bankAccounts.filter(({ bank_name }) => question.includes(bank_name.toLowerCase()));
  if (accounts.length > 0) return bankBalances(accounts);
  // Needs both a word about debt or balance and a customer's name. Without such a word the result
  // is false, and the question goes on to the invoices.
  const debtor =
    /dai|deni|owe|invoice|salio|balance/.test(question) &&
    debtors(customers, invoices).find(({ full_name }) => isNamed(full_name));
  if (debtor) return `${debtor.full_name} anadaiwa ${formatMoneyWhole(debtor.unpaid_amount)}.`;
  const invoice = invoices.find(({ invoice_number }) => question.includes(invoice_number.toLowerCase()));
  if (invoice) return `${invoice.invoice_number}: hazijalipwa ${formatMoneyWhole(invoice.unpaid_amount)}.`;
  // Reached only if no invoice number was recognised, so the word alone asks for the number of
  // open invoices.
  if (question.includes('invoice')) {
    return `Invoice ${invoices.filter(({ status }) => status === 'open').length} hazijalipwa.`;
  }
  const supplier = suppliers.find(({ supplier_name }) => isNamed(supplier_name));
  if (supplier) return `Salio la ${supplier.supplier_name}: ${formatMoneyWhole(supplier.available_amount)}.`;
  if (/salio|balance|benk|bank|pesa|money/.test(question)) return bankBalances(bankAccounts);
  return /lori|truck/.test(question) ? `Kuna malori ${trucks.length}.` : '';
}

/**
 * Serves both the banks named in a question and the general question about money, which passes all
 * accounts.
 */
function bankBalances(accounts: Records['bankAccounts']): string {
  const balances = accounts.map(
    ({ bank_name, account_name, current_balance, currency }) =>
      `• ${bank_name} · ${account_name}: ${formatMoneyWhole(current_balance, currency)}`,
  );
  return ['Salio la benki:', ...balances].join('\n');
}
