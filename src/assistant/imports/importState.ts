import { mayHaveNoTrip, offTripOrder } from '@/assistant/imports/cost-kinds/monthlyLines';
import { isOfNoTruck, officeChip } from '@/assistant/imports/cost-kinds/officeCosts';
import { companyChips } from '@/assistant/imports/cost-kinds/storeGoods';
import { payAllOrders, payOrders } from '@/assistant/imports/debts/payOrders';
import { anotherCost } from '@/assistant/imports/line-orders/readRowEdit';
import { FROM_THEIR_FUNDS, fundsThatMayPay } from '@/assistant/imports/payers/fundsSaid';
import { possiblePayers } from '@/assistant/imports/payers/paymentKnown';
import { trucksAskedFor } from '@/assistant/imports/trucks/likelyTruck';
import { goOnWithFile } from '@/assistant/turn/what-waits/laidAside';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { askToConfirm } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import { currencyOfAmounts, type ExpenseImportRow, type ExpenseImportSession, isSettled, lineAt } from './importTypes';

/** What this app has stored itself. */
function isImport(stored: JsonRecord | null): stored is ExpenseImportSession {
  return Array.isArray(stored?.rows) && typeof stored.postingId === 'string';
}

/** Files that were left open by an older app mark dollars in another way. */
function withCurrency({ isInDollars, ...file }: ExpenseFileRow & { readonly isInDollars?: true }): ExpenseFileRow {
  return isInDollars ? { ...file, currency: 'USD' } : file;
}

export const importOf = (stored: JsonRecord): ExpenseImportSession | null => (isImport(stored) ? stored : null);

export function importIn({ expenseImport: stored }: AssistantSession): ExpenseImportSession | null {
  // Something else was shown since then, and waits for the yes.
  const isQuiet = stored?.awaitingConfirmation === false;
  if (!isImport(stored)) return null;
  const open = { ...stored, rows: stored.rows.map((row) => ({ ...row, file: withCurrency(row.file) })) };
  return isQuiet ? { ...open, awaitingBulkConfirm: false, awaitingConfirm: false } : open;
}

export function holdImport(session: AssistantSession, open: ExpenseImportSession): AssistantSession {
  const awaitingConfirmation = open.awaitingBulkConfirm || open.awaitingConfirm;
  const held = goOnWithFile(session, 'expenseImport', { ...open, awaitingConfirmation });
  return awaitingConfirmation ? askToConfirm(held, 'expenseImport') : held;
}

const MOST_LINES = 5;
const MOST_ORDERS = 3;

export function chipsFor(open: ExpenseImportSession): readonly string[] {
  return [
    ...[...payAllOrders(open), ...payOrders(open)].slice(0, MOST_ORDERS),
    ...amountChips(open),
    ...sureChip(open),
    ...payerChips(open),
    ...typeChips(open),
    ...stepsOf(open),
    ...truckChips(open),
    ...officeChip(open),
    ...companyChips(open),
    ...(open.askedRate ? [`rate ${open.askedRate}`] : []),
  ];
}

/** What a receipt may come to that can hardly be read. */
function amountChips({ rows }: ExpenseImportSession): readonly string[] {
  const at = rows.findIndex(({ file, isSkipped }) => file.doubt === 'amount' && !isSkipped);
  const row = rows[at];
  const currency = row && currencyOfAmounts(row);
  const line = `mstari ${lineAt(rows, at)} kiasi ${currency ? `${currency} ` : ''}`;
  return row?.file.amounts?.slice(0, 3).map((amount) => line + amount) ?? [];
}

/** Of a cost that is far beyond what is usual */
function sureChip({ rows }: ExpenseImportSession): readonly string[] {
  const at = rows.findIndex(({ file, isSkipped }) => file.doubt === 'beyond usual' && !isSkipped);
  return at < 0 ? [] : [`mstari ${lineAt(rows, at)} ni gharama`];
}

/** Which account has paid, or the supplier's funds that would do for it. */
function payerChips(open: ExpenseImportSession): readonly string[] {
  const mayBeOfTill = (row: ExpenseImportRow) =>
    (row.ofOwner && !isSettled(row)) || (isOfNoTruck(row) && !row.supplierId);
  const ofTills = open.rows.filter((row) => mayBeOfTill(row) && !row.paidBy).length > 1;
  const [possible = ofTills ? open.payers?.filter(({ isCash }) => isCash) : undefined] = open.rows
    .map((row) => possiblePayers(row, open.payers))
    .filter(({ length }) => length > 0);
  if (!possible) return [];
  const funds = fundsThatMayPay(open) > 0 ? [FROM_THEIR_FUNDS] : [];
  return [...possible.slice(0, 3).map(({ label }) => `imelipwa na ${label}`), ...funds];
}

/** A lone cost that nothing tells the kind of may be any. */
function typeChips({ rows: [row, another], types = [] }: ExpenseImportSession): readonly string[] {
  return row?.status === 'missing_type' && !another ? types.map((type) => `aina ${type}`) : [];
}

/** Which of them a part of a plate means, or one that no truck has. */
function truckChips({ rows }: ExpenseImportSession): readonly string[] {
  const at = rows.findIndex((row) => trucksAskedFor(row).length > 0);
  const row = rows[at];
  return row
    ? trucksAskedFor(row)
        .slice(0, 3)
        .map((truck) => `mstari ${lineAt(rows, at)} lori ${truck}`)
    : [];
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
  const twin = rows.findIndex(
    ({ sameAs, isSkipped, status }) => (sameAs !== undefined || status === 'maybe_posted') && !isSkipped,
  );
  const twinChip = twin < 0 ? [] : [anotherCost(lineAt(rows, twin))];
  if (awaitingBulkConfirm) {
    const funds = fundsThatMayPay(open) > 0 ? [FROM_THEIR_FUNDS] : [];
    return ['ndio', ...funds, ...twinChip, ...offTripOrder(rows), 'mstari mmoja', 'ghairi'];
  }
  if (awaitingConfirm) return ['ndio', 'ghairi'];
  if (awaitingRouteConfirm) return ['ndio', 'ruka'];
  if (mayHaveNoTrip(rows)) return [...offTripOrder(rows), 'ghairi'];
  if (!oneByOneMode) return [...twinChip, 'post zote', ...offTripOrder(rows), 'mstari mmoja', 'ghairi'];
  const { routeCandidates, status } = rows[index] ?? {};
  if (routeCandidates) return [...routeCandidates.map((_, at) => String(at + 1)), 'ruka'];
  return status === 'not_posted' ? ['post', 'ruka', 'ghairi'] : ['ruka', 'ghairi'];
}
