import { findAccount } from '@/assistant/money/names/accounts';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { currenciesIn } from '@/core/money/namedCurrency';
import { cellText } from '@/records/documents/sheets/sheetCells';
import type { WorkbookSheet } from '@/records/documents/sheets/workbookRows';
import { scoreAccount } from './accountSaid';

/** The lines of a sheet that moved money of one account. */
export interface AccountSheet extends WorkbookSheet {
  readonly accountId?: string;
}

/** What a column calls an account that may be any of several, and each of these. */
export interface AccountInDoubt {
  readonly called: string;
  readonly accounts: readonly JsonRecord[];
}

interface Called {
  readonly called: string;
  readonly currency: string;
}

/** Whose own account it isn't says so: "Supplier bank" */
const HEADING =
  /^(?:(?:paid )?from|kutoka)$|^(?!.*\b(?:suppliers?|vendors?|payees?|beneficiary|recipients?|receivers?|customers?|clients?|drivers?|their|to|yao|yake|mteja)\b)(?:\p{L}+ ){0,2}(?:bank|benki?|account|akaunti|a\/c|ac)(?: (?:name|account|a\/c|used))?$/iu;

function likeliest(accounts: readonly JsonRecord[], text: string): readonly JsonRecord[] {
  const most = Math.max(0, ...accounts.map((account) => scoreAccount(account, text)));
  return most > 0 ? accounts.filter((account) => scoreAccount(account, text) === most) : [];
}

type Row = WorkbookSheet['rows'][number];

/** Beside columns for "TZS" and "USD", the one that a line has filled tells in which currency its account is. */
function currencyIn(headings: Row): (row: Row) => string {
  const columns = headings.flatMap((cell, at) => {
    const [currency, another] = currenciesIn(cellText(cell));
    return currency && !another ? { at, currency } : [];
  });
  return (row) => {
    const [filled, another] = columns.filter(({ at }) => /\d/.test(cellText(row[at])));
    return filled && !another ? filled.currency : '';
  };
}

/**
 * "PWANI TZS" may be two accounts at that bank: "pwani tzs ni ops", or an answer that names one of them, tells which. A closed one is
 * meant only where no other fits.
 */
function accountsCalled(
  { called, currency }: Called,
  accounts: readonly JsonRecord[],
  said: string,
): readonly JsonRecord[] {
  const named = likeliest(accounts, `${called} ${currency}`);
  const open = named.filter(({ status }) => status !== 'inactive');
  const fitting = open.length > 0 ? open : named;
  if (fitting.length < 2) return fitting;
  const clauses = said.split(/[,;.\n]+|\b(?:na|and)\b/i);
  const own = clauses.filter((clause) => clause.toLowerCase().includes(called.toLowerCase()));
  const told = likeliest(fitting, (own.length > 0 ? own : clauses).join(' '));
  return told.length === 1 ? told : fitting;
}

/**
 * The book of several accounts says in a column of its own which of them each line has moved. Where all that stands in it
 * are accounts of the company, each gets its lines: a bank's own statement names those of others there.
 */
export function sheetsByAccount(
  sheet: WorkbookSheet,
  accounts: readonly JsonRecord[],
  said: string,
): { readonly sheets: readonly AccountSheet[]; readonly inDoubt: readonly AccountInDoubt[] } {
  const whole = { sheets: [sheet], inDoubt: [] };
  const top = sheet.rows.findIndex((row) => row.length > 2 && row.some((cell) => HEADING.test(cellText(cell).trim())));
  const column = sheet.rows[top]?.findIndex((cell) => HEADING.test(cellText(cell).trim())) ?? -1;
  if (column < 0) return whole;
  const currencyOf = currencyIn(sheet.rows[top] ?? []);
  const calledIn = (row: Row) => ({ called: cellText(row[column]).trim(), currency: currencyOf(row) });
  const keyOf = ({ called, currency }: Called) => `${called}|${currency}`;
  const below = sheet.rows.slice(top + 1);
  const names = new Map(below.map(calledIn).flatMap((each) => (each.called ? [[keyOf(each), each]] : [])));
  const found = [...names].map(([key, each]) => ({
    key,
    called: each.called,
    accounts: accountsCalled(each, accounts, said),
  }));
  if (found.length === 0 || found.some((each) => each.accounts.length === 0)) return whole;
  const inDoubt = found.filter((each) => each.accounts.length > 1);
  if (inDoubt.length > 0) return { sheets: [sheet], inDoubt };
  const ids = new Map(found.map((each) => [each.key, findAccount(each.accounts, '')?.id]));
  const sheets = [...new Set(ids.values())].map((accountId) => ({
    name: sheet.name,
    accountId,
    rows: [...sheet.rows.slice(0, top + 1), ...below.filter((row) => ids.get(keyOf(calledIn(row))) === accountId)].map(
      (row) => row.map((cell, at) => (at === column ? '' : cell)),
    ),
  }));
  return { sheets, inDoubt };
}
