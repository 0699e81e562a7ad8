/*
 * Turns the record of figures in a server answer into titled cards with formatted values. The
 * record is first unwrapped from a list or from `data` or `stats`. Each value is then formatted by
 * rules that look at its key, and the order of those rules decides between a plain number, dollars
 * and shillings.
 */
import { isJsonRecord } from '@/core/json/jsonRecord';

import type { DashboardStatCard } from './dashboardData';

const MOST_CARDS = 32;
const PLAIN_COUNTS: ReadonlySet<string> = new Set([
  'total_invoices',
  'total_expenses',
  'total_trucks',
  'total_suppliers',
  'total_customers',
  'total_bank_accounts',
  'totaltrailers',
  'totaltrucks',
]);
const DOLLARS = /usd$|_usd_/;
const SHILLINGS = /value$|amount|balance|profit|revenue|paid|outstanding|overpayment|recon_gap|implied_net/;

/** One card for each figure that the server sends. */
export function buildStatCards(answer: unknown): readonly DashboardStatCard[] {
  // A list is accepted only if it holds exactly one record; any other list gives no cards.
  if (Array.isArray(answer)) return answer.length === 1 && isJsonRecord(answer[0]) ? buildStatCards(answer[0]) : [];
  if (!isJsonRecord(answer)) return [];
  const figures = answer.data ?? answer.stats ?? answer;
  if (Array.isArray(figures)) return buildStatCards(figures);
  // Nested values and nulls are dropped before the limit, so they don't use up any of the 32
  // places.
  return Object.entries(isJsonRecord(figures) ? figures : {})
    .filter(([, value]) => ['string', 'number', 'boolean'].includes(typeof value))
    .slice(0, MOST_CARDS)
    .map(([key, value]) => ({ title: key.replaceAll('_', ' '), value: dashboardFormatStatValue(key, value) }));
}

/** Only the figure's name tells whether it is money. */
export function dashboardFormatStatValue(key: string, value: unknown): string {
  if (typeof value === 'boolean') return String(value);
  const number = Number(value);
  if (!Number.isFinite(number)) return String(value ?? '');
  const text = number.toLocaleString('en-TZ', { maximumFractionDigits: 3 });
  const name = key
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9_]/g, '');
  // Counts must be tested before money: `unpaid_invoices_count` contains `paid` and would
  // otherwise get `TZS`.
  if (name.endsWith('count') || PLAIN_COUNTS.has(name)) return text;
  // Dollars come before shillings, because a name such as `balance_usd` matches both patterns.
  if (DOLLARS.test(name)) return `USD ${text}`;
  return SHILLINGS.test(name) ? `TZS ${text}` : text;
}
