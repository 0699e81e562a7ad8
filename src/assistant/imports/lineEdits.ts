import { fieldText } from '@/core/json/jsonRecord';
import { readCostKind } from '@/records/expenses/costKind';

import { loadBanks } from '../lists/moneyLists';
import { accountNameSuggestions } from '../money/accounts';
import { isRowUnconfirmed, loadRows, reloadBooks } from './books';
import { updateImportRowStatuses } from './expenseComparison';
import { expenseTypeName, findExpenseType } from './expenseTypes';
import { readPayerCommand, readTypeCommand } from './importCommands';
import { applyDollarRowEdit } from './importExchangeRates';
import { findSupplierByName } from './importSession';
import { formatRowCalculation } from './importTexts';
import { changeRow, type ExpenseImportRow, type ExpenseImportSession } from './importTypes';
import { findPayerByName, readPayerAccounts } from './linePayer';
import { moveToTruck } from './monthlyLines';
import { requestKey } from './requestKey';
import { resolveRouteByTruckAndDate } from './routeResolution';
import { readRowEdit } from './rowEdits';
import { typeKey } from './typeNames';

type Open = ExpenseImportSession;

const BOOKED_ALREADY = 'Mstari huu umerekodiwa tayari: ubadilishe kwenye Expenses.';
const IN_DOUBT =
  'Hatuna uhakika kama mstari huu umerekodiwa. Kwanza utume tena bila mabadiliko: hautarekodiwa mara mbili. Kisha urekebishe.';

/** `said` tells the user about the change. */
export interface LineEditResult {
  readonly said: string;
  readonly session: Open;
}

/** Sets the supplier of one line or all. In a file with several suppliers, only lines without a known one change. */
export async function changeSupplier(open: Open, name: string, token: string, line?: number): Promise<LineEditResult> {
  const { supplierId, supplierLabel } = findSupplierByName(await loadRows(token, '/suppliers'), name);
  if (!supplierId) {
    const said = `Sikupata supplier "${name}" kwenye mfumo. Jaribu jina lingine — mfano QIM, AFROIL, PUMA.`;
    return { said, session: open };
  }
  const named = open.rows[line ?? -1];
  if (named && isRowUnconfirmed(named)) return { said: IN_DOUBT, session: open };
  const known = new Set(open.rows.map((row) => row.supplierId).filter(Boolean));
  const isMixed = known.size > 1 || (known.size === 1 && open.rows.some((row) => !row.supplierId));
  const isMeant = (row: ExpenseImportRow, at: number) =>
    !row.isBooked && !isRowUnconfirmed(row) && (line === undefined ? !(isMixed && row.supplierId) : at === line);
  const count = open.rows.filter(isMeant).length;
  if (count === 0) {
    return {
      said: `Kila mstari una supplier wake. Kubadilisha mmoja, sema mf. "mstari 3 supplier ${name}".`,
      session: open,
    };
  }
  const rows = open.rows.map((row, at) =>
    isMeant(row, at)
      ? { ...row, supplierId, supplierLabel, file: { ...row.file, supplierName: supplierLabel ?? '' } }
      : row,
  );
  const lines = count === open.rows.length ? 'mistari yote' : `mistari ${count}`;
  const ofImport = line === undefined && !isMixed ? { supplierId, supplierLabel } : {};
  return { said: `Supplier imewekwa: ${supplierLabel} (${lines}).`, session: { ...open, ...ofImport, rows } };
}

/** Sets the type of a line, and of others for which the file has the same unknown type. */
async function changeType(open: Open, position: number, text: string, token: string): Promise<LineEditResult | null> {
  const row = open.rows[position];
  const isAwaited = row !== undefined && row.expenseTypeId === undefined;
  const named = row && !row.isBooked && !isRowUnconfirmed(row) ? readTypeCommand(text, isAwaited) : null;
  if (!row || !named) return null;
  const types = await loadRows(token, '/expense-types');
  const type = findExpenseType(types, [named]);
  if (!type) {
    const said = `Sikupata aina "${named}". Aina zilizopo: ${types.map(expenseTypeName).join(', ')}.`;
    return { said, session: open };
  }
  const isMeant = (each: ExpenseImportRow, at: number) =>
    at === position ||
    (isAwaited && !each.expenseTypeId && typeKey(each.file.expenseTypeName) === typeKey(row.file.expenseTypeName));
  const [expenseTypeId, expenseTypeLabel] = [fieldText(type.id), expenseTypeName(type)];
  /** A description that only repeats the old type is replaced by the new type. */
  const described = ({ file }: ExpenseImportRow) => {
    const { description, expenseTypeName: written } = file;
    const [kind, now] = [description, expenseTypeLabel].map(readCostKind);
    const isOldType = kind !== null && kind !== now && typeKey(description) === typeKey(written);
    return isOldType && description.split(' ').length < 3 ? { ...file, description: expenseTypeLabel } : file;
  };
  const rows = open.rows.map((each, at) =>
    isMeant(each, at) ? { ...each, expenseTypeId, expenseTypeLabel, file: described(each) } : each,
  );
  const others = open.rows.filter(isMeant).length - 1;
  const beside = others > 0 ? ` (na mistari mingine ${others} ya "${row.file.expenseTypeName}")` : '';
  return { said: `Aina imewekwa: ${expenseTypeLabel}${beside}.`, session: updateImportRowStatuses({ ...open, rows }) };
}

/** Marks a line as a separate cost, although it looks like a duplicate. */
function asAnother({ rows }: Open, row: ExpenseImportRow): ExpenseImportRow {
  if (row.sameAs === undefined) return { ...row, isNew: true };
  const key = requestKey(row);
  const twins = rows.filter(({ file, ...each }) => requestKey({ ...each, file: { ...file, twin: undefined } }) === key);
  const twin = 1 + Math.max(...twins.map(({ file }) => file.twin ?? 1));
  return { ...row, file: { ...row.file, twin } };
}

/** Sets the account that has paid, as in "malipo petty cash Tunduma" (paid from petty cash Tunduma). */
async function changePayer(open: Open, position: number, text: string, token: string): Promise<LineEditResult | null> {
  const name = readPayerCommand(text);
  const row = open.rows[position];
  if (!name || !row) return null;
  if (row.isBooked) return { said: BOOKED_ALREADY, session: open };
  const accounts = await loadBanks(token);
  const paidBy = findPayerByName(readPayerAccounts(accounts), name);
  const said = paidBy
    ? `Imelipwa kutoka ${paidBy.label}.`
    : `"${name}" ni akaunti gani? Zipo: ${accountNameSuggestions(accounts, name, 'TZS').join(', ')}.`;
  return { said, session: paidBy ? changeRow(open, position, (old) => ({ ...old, paidBy })) : open };
}

/** Corrects a line. A new date or truck needs a new trip, and a new comparison with the books. */
export async function editRow(
  open: Open,
  position: number,
  text: string,
  token: string,
): Promise<LineEditResult | null> {
  const typed = (await changeType(open, position, text, token)) ?? (await changePayer(open, position, text, token));
  if (typed) return typed;
  const edit = readRowEdit(text);
  const row = open.rows[position];
  if (!edit || !row) return null;
  if (row.isBooked) return { said: BOOKED_ALREADY, session: open };
  if (isRowUnconfirmed(row)) return { said: IN_DOUBT, session: open };
  const isBack = row.isSkipped && edit.isWanted;
  const counted = isBack ? { ...open, skipped: open.skipped - 1 } : open;
  const { truck } = edit;
  const trucks = truck && row.monthly ? await loadRows(token, '/trucks') : null;
  const changed = changeRow(counted, position, (old) => {
    const corrected = edit.isAnother ? asAnother(open, old) : applyDollarRowEdit(old, edit);
    return truck && trucks ? moveToTruck(corrected, truck, trucks) : corrected;
  });
  const isKnown = !edit.truck && (edit.expenseDate === undefined || open.days.includes(edit.expenseDate));
  const known = isKnown ? changed : await reloadBooks(changed, token);
  const resolved =
    edit.expenseDate || edit.truck
      ? changeRow(known, position, (old) => resolveRouteByTruckAndDate(old, known.routesCatalog))
      : known;
  const session = { ...updateImportRowStatuses(resolved), awaitingConfirm: false };
  const now = session.rows[position] ?? row;
  const route = now.routeDetail ? `\nRoute: ${now.routeDetail}` : '';
  const day = edit.expenseDate ? `\n\nTarehe mpya: ${now.file.expenseDate}${route}` : '';
  return { said: `Nimebadilisha thamani kwenye mstari huu:\n${formatRowCalculation(now)}${day}`, session };
}
