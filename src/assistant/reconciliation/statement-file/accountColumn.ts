import { findAccount } from '@/assistant/money/names/accounts';
import type { JsonRecord } from '@/core/json/jsonRecord';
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

const HEADING =
  /^(?:(?:paid )?from|kutoka)$|^(?:our |company |paid from |from |kutoka )?(?:bank|benki?|account|akaunti|a\/c|ac)(?: (?:name|account|a\/c|used))?$/i;

function likeliest(accounts: readonly JsonRecord[], text: string): readonly JsonRecord[] {
  const most = Math.max(0, ...accounts.map((account) => scoreAccount(account, text)));
  return most > 0 ? accounts.filter((account) => scoreAccount(account, text) === most) : [];
}

/** "PWANI TZS" may be two accounts at that bank: "pwani tzs ni ops", or an answer that names one of them, tells which. */
function accountsCalled(called: string, accounts: readonly JsonRecord[], said: string): readonly JsonRecord[] {
  const fitting = likeliest(accounts, called);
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
  const calledIn = (row: WorkbookSheet['rows'][number]) => cellText(row[column]).trim();
  const below = sheet.rows.slice(top + 1);
  const names = [...new Set(below.map(calledIn).filter(Boolean))];
  const found = names.map((called) => ({ called, accounts: accountsCalled(called, accounts, said) }));
  if (found.length === 0 || found.some((each) => each.accounts.length === 0)) return whole;
  const inDoubt = found.filter((each) => each.accounts.length > 1);
  if (inDoubt.length > 0) return { sheets: [sheet], inDoubt };
  const ids = new Map(found.map((each) => [each.called, findAccount(each.accounts, '')?.id]));
  const sheets = [...new Set(ids.values())].map((accountId) => ({
    name: sheet.name,
    accountId,
    rows: [...sheet.rows.slice(0, top + 1), ...below.filter((row) => ids.get(calledIn(row)) === accountId)].map((row) =>
      row.map((cell, at) => (at === column ? '' : cell)),
    ),
  }));
  return { sheets, inDoubt };
}
