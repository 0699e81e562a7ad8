import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { fetchBankAccountStatementRows } from '@/core/server-calls/bankStatementRows';
import { readIsoDay } from '@/core/time/readIsoDay';
import { showAlert } from '@/platform/dialogs';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';

/** Days as YYYY-MM-DD. An empty day leaves that end of the period open. */
export interface BankStatementPeriod {
  readonly from: string;
  readonly to: string;
}

interface BankStatement {
  /** The dates that the user has typed. */
  readonly typed: BankStatementPeriod;
  /** The period whose lines are shown and exported. */
  readonly applied: BankStatementPeriod;
  readonly lines: Loaded<readonly Row[]>;
  readonly isReading: boolean;
  /**
   * The list's `answers` counter when this was loaded. If the list has reloaded since, the statement may be outdated.
   */
  readonly answers: number;
  /** Number of the latest request. Answers to earlier requests are ignored. */
  readonly read: number;
}

const ALL_DAYS: BankStatementPeriod = { from: '', to: '' };
const UNREAD: BankStatement = {
  typed: ALL_DAYS,
  applied: ALL_DAYS,
  lines: LOADING,
  isReading: false,
  answers: -1,
  read: 0,
};

/** Opened statements by account id. */
const statementSlice: ListSlice<{ readonly statements: Readonly<Record<string, BankStatement>> }> = {
  id: 'bankStatements',
  createInitialState: () => ({ statements: {} }),
  follow: (_state, now, before) =>
    now.flags === before.flags && now.session.userKey === before.session.userKey ? {} : { statements: {} },
};

export function getBankStatement(list: OpenList, accountId: string): BankStatement {
  return list.read(statementSlice).statements[accountId] ?? UNREAD;
}

function change(list: OpenList, accountId: string, changes: Partial<BankStatement>): void {
  list.write(statementSlice, ({ statements }) => ({
    statements: { ...statements, [accountId]: { ...(statements[accountId] ?? UNREAD), ...changes } },
  }));
}

export function changeBankStatementPeriod(
  list: OpenList,
  accountId: string,
  range: Partial<BankStatementPeriod>,
): void {
  change(list, accountId, { typed: { ...getBankStatement(list, accountId).typed, ...range } });
}

/** Loads an account's statement when its card opens, unless it is still up to date. */
export async function loadOutdatedBankStatement(list: OpenList, accountId: string): Promise<void> {
  const { answers, lines, isReading } = getBankStatement(list, accountId);
  const isNew = answers !== list.read(loadStateSlice).answerCount;
  if (isNew || (lines.status === 'failed' && !isReading)) await readStatement(list, accountId);
}

/** Reloads the list, for its balances, and the statement, even if the list fails. */
export async function reloadListAndStatement(list: OpenList, accountId: string): Promise<void> {
  const { read } = getBankStatement(list, accountId);
  await list.reload();
  if (getBankStatement(list, accountId).read === read) await readStatement(list, accountId);
}

/** Reloads the statement, for a new period if `range` is given. If that fails, tells the user and returns null. */
export async function loadBankAccountStatement(
  list: OpenList,
  accountId: string,
  range?: BankStatementPeriod,
): Promise<readonly Row[] | null> {
  if (range) {
    const { applied, lines } = getBankStatement(list, accountId);
    const isSame = applied.from === range.from && applied.to === range.to;
    change(list, accountId, { typed: range, applied: range, lines: isSame ? lines : LOADING });
  }
  const lines = await readStatement(list, accountId);
  if (lines?.status === 'failed') void showAlert('Statement', lines.message);
  return lines?.status === 'ready' ? lines.value : null;
}

export function applyBankStatementPeriod(list: OpenList, accountId: string): void {
  const { typed } = getBankStatement(list, accountId);
  const range = { from: typed.from.trim(), to: typed.to.trim() };
  if ([range.from, range.to].some((day) => day !== readIsoDay(day))) {
    void showAlert('Statement', 'Use YYYY-MM-DD.');
    return;
  }
  if (range.from && range.to && range.from > range.to) {
    void showAlert('Statement', 'Start date must be on or before end date.');
    return;
  }
  void loadBankAccountStatement(list, accountId, range);
}

export function clearBankStatementPeriod(list: OpenList, accountId: string): void {
  void loadBankAccountStatement(list, accountId, ALL_DAYS);
}

/** Null if a newer request has replaced this one, or if nobody is signed in. */
async function readStatement(list: OpenList, accountId: string): Promise<Loaded<readonly Row[]> | null> {
  const { token } = list.getSetup().session;
  if (!token || !accountId) return null;
  const { applied, lines, read: before } = getBankStatement(list, accountId);
  const read = before + 1;
  change(list, accountId, { isReading: true, read, answers: list.read(loadStateSlice).answerCount });
  const after = await fetchBankAccountStatementRows(token, accountId, applied).then(ready, (error: unknown) =>
    failed(lines, parseApiError(error, 'Could not load transactions for this account.')),
  );
  if (getBankStatement(list, accountId).read !== read) return null;
  change(list, accountId, { lines: after, isReading: false });
  return after;
}
