/*
 * Books what a customer gave for the trucks as an ordinary expense import, so that nothing comes
 * off an invoice. The fill on view is first brought into the shape of the waiting ones, then all
 * become file rows, and the import built from them is run at once with POST_ALL. The session that
 * comes back holds that import in place of the customer draft.
 */
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { businessDay } from '@/core/time/businessTime';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { titleCaseWord } from '@/records/documents/fuelWords';
import { paragraphs } from '../../money/talk/moneyTexts';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { buildExpenseImportSession } from '../importSession';
import { chipsFor, holdImport } from '../importState';
import { handleExpenseImportTurn } from '../importTurn';
import type { CustomerExpenseDraft, ListedFill } from './expenseDraft';

const NOTHING_TAKEN_OFF = 'Sawa: ni gharama za malori tu, hakuna kinachokatwa kwenye invoice sasa.';

/** The one on view, as the list has the others. */
const shownFill = (draft: CustomerExpenseDraft): ListedFill => ({
  truck_plate: draft.truckPlate,
  expense_date: draft.expenseDate,
  is_undated: draft.isUndated,
  quantity: draft.quantity,
  unit_price: draft.unitPrice,
  total_amount: draft.totalAmount,
  currency: draft.expenseCurrency,
  other_currency: draft.otherCurrency,
  expense_type_hint: draft.expenseTypeLabel,
  description: draft.description,
  document_number: draft.documentNumber,
});

function costOf(fill: ListedFill, rowIndex: number): ExpenseFileRow {
  // Without a quantity the cost counts as one unit, so a total of 90,000 is also its unit price;
  // 200 litres for 610,000 with no price said come to 3,050 each.
  const { quantity: qty = 1, total_amount: total = 0, currency, other_currency: other } = fill;
  // A currency other than shillings in other_currency wins over "usd" in currency. For shillings
  // this stays undefined, and the row then has no currency field.
  const money = other && other !== 'TZS' ? other : currency === 'usd' ? 'USD' : undefined;
  const kind = titleCaseWord(fill.expense_type_hint ?? 'diesel');
  return {
    rowIndex,
    expenseDate: fill.expense_date ?? businessDay(),
    description: fill.description ?? kind,
    expenseTypeName: kind,
    qty,
    unitPrice: fill.unit_price ?? total / qty,
    total,
    truckHint: fill.truck_plate ?? '',
    // Whoever has filled them up was paid by the customer.
    supplierName: '',
    routeHint: '',
    ...(fill.is_undated && { isUndated: true }),
    ...(money && { currency: money }),
    ...(fill.document_number && { documentNumber: fill.document_number }),
  };
}

/** What a customer has given for the trucks as a list of costs, of which nothing comes off an invoice. */
export async function asPlainCosts(
  { session, options }: Turn,
  draft: CustomerExpenseDraft,
): Promise<AssistantTurnResult> {
  const token = options.token ?? '';
  // The one on view goes first and so gets row index 0, with the waiting ones after it in list
  // order.
  const costs = [shownFill(draft), ...(draft.next ?? [])].map(costOf);
  const built = await buildExpenseImportSession(token, `Mafuta ya ${draft.customerLabel ?? 'mteja'}`, costs);
  const { message, session: summedUp } = await handleExpenseImportTurn(POST_ALL, built, token);
  // The turn may give back no session; the import as built is then held instead.
  const open = summedUp ?? built;
  return {
    message: paragraphs(NOTHING_TAKEN_OFF, message),
    session: holdImport({ ...session, customerInvoiceExpenseDraft: null }, open),
    suggestions: chipsFor(open),
  };
}
