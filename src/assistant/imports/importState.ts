import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { clearOtherConfirmations, withOpenDraft } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { ExpenseImportSession } from './importTypes';
import { officeCostSuggestions } from './officeCosts';
import { readLinePlate } from './routeResolution';
import { separateCostCommand } from './rowEdits';

/** Only this app stores imports, so two fields are enough to recognise one. */
function isImport(stored: JsonRecord | null): stored is ExpenseImportSession & JsonRecord {
  return Array.isArray(stored?.rows) && typeof stored.postingId === 'string';
}

/** Older versions of the app marked dollars with `isInDollars`. */
function withCurrency({ isInDollars, ...file }: ExpenseFileRow & { readonly isInDollars?: true }): ExpenseFileRow {
  return isInDollars ? { ...file, currency: 'USD' } : file;
}

/** Always returns the same object for an import, because other functions cache by it what they find in the lines. */
const readStoredImport = memoizeByObject((stored: ExpenseImportSession & JsonRecord): ExpenseImportSession => {
  const open = { ...stored, rows: stored.rows.map((row) => ({ ...row, file: withCurrency(row.file) })) };
  // If another preview was shown since, a yes is no longer for this import.
  const isQuiet = stored.awaitingConfirmation === false;
  return isQuiet ? { ...open, awaitingBulkConfirm: false, awaitingConfirm: false } : open;
});

export function readExpenseImport({ expenseImport: stored }: AssistantSession): ExpenseImportSession | null {
  return isImport(stored) ? readStoredImport(stored) : null;
}

export function withExpenseImport(session: AssistantSession, open: ExpenseImportSession): AssistantSession {
  const awaitingConfirmation = open.awaitingBulkConfirm || open.awaitingConfirm;
  const held = withOpenDraft(session, 'expenseImport', { ...open, awaitingConfirmation });
  return awaitingConfirmation ? clearOtherConfirmations(held, 'expenseImport') : held;
}

const MOST_LINES = 5;

export function expenseImportSuggestions(open: ExpenseImportSession): readonly string[] {
  return [
    ...amountChips(open),
    ...stepsOf(open),
    ...truckChips(open),
    ...officeCostSuggestions(open),
    ...(open.askedRate ? [`rate ${open.askedRate}`] : []),
  ];
}

/** Possible amounts of a receipt that is hard to read. */
function amountChips({ rows }: ExpenseImportSession): readonly string[] {
  const at = rows.findIndex(({ file, isSkipped }) => file.doubt === 'amount' && !isSkipped);
  return rows[at]?.file.amounts?.slice(0, 3).map((amount) => `mstari ${at + 1} kiasi ${amount}`) ?? [];
}

function truckChips({ rows }: ExpenseImportSession): readonly string[] {
  const at = rows.findIndex(
    ({ possibleTrucks, file, isSkipped }) => possibleTrucks && !readLinePlate(file) && !isSkipped,
  );
  return rows[at]?.possibleTrucks?.slice(0, 3).map((truck) => `mstari ${at + 1} lori ${truck}`) ?? [];
}

function stepsOf(open: ExpenseImportSession): readonly string[] {
  const {
    rows,
    index,
    awaitingBulkConfirm,
    awaitingConfirm,
    awaitingRouteConfirm,
    oneByOneMode,
    heldEdit,
    heldLines = [],
  } = open;
  if (heldEdit) return heldLines.slice(0, MOST_LINES).map((line) => `mstari ${line}`);
  const twin = rows.findIndex(({ sameAs, isSkipped }) => sameAs !== undefined && !isSkipped);
  const twinChip = twin < 0 ? [] : [separateCostCommand(twin)];
  if (awaitingBulkConfirm) return ['ndio', ...twinChip, 'mstari mmoja', 'ghairi'];
  if (awaitingConfirm) return ['ndio', 'ghairi'];
  if (awaitingRouteConfirm) return ['ndio', 'ruka'];
  if (!oneByOneMode) return [...twinChip, 'post zote', 'mstari mmoja', 'ghairi'];
  const { routeCandidates, status } = rows[index] ?? {};
  if (routeCandidates) return [...routeCandidates.map((_, at) => String(at + 1)), 'ruka'];
  return status === 'not_posted' ? ['post', 'ruka', 'ghairi'] : ['ruka', 'ghairi'];
}
