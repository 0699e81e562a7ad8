import { type ExpenseImportSession, isSettled } from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { hasPaid } from '@/assistant/imports/payers/paymentKnown';
import { costsAdded } from '@/assistant/imports/split-join/addedCosts';
import { JOINING } from '@/assistant/language/commandWords';
import { paysStockOrder, SHALL_BE_PAID } from '@/assistant/money/orders/orderTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { truckCostIn } from '@/assistant/reading/costs/truckCost';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { mayBePurpose, tellsStory } from '@/assistant/reading/words-left/mayBePurpose';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

type Row = ExpenseImportSession['rows'][number];

/** What has paid a line, and when: "kutoka salio la Bima Salama tarehe 2026-12-29" */
function paymentOf({ paidBy, supplierId, supplierLabel, file }: Row): string {
  if (!hasPaid(paidBy, supplierId)) return '';
  return ` kutoka ${paidBy.isFunds ? `salio la ${supplierLabel}` : paidBy.label} tarehe ${file.expenseDate}`;
}

/** A receipt may prove that a cost of the month was paid which the books have as owed. */
const isOwedMonthly = ({ monthly, isBooked, systemUnpaid = 0, truckLabel }: Row) =>
  Boolean(monthly && !isBooked && systemUnpaid > 0 && truckLabel);

export function payOrders({ rows }: Pick<ExpenseImportSession, 'rows'>): readonly string[] {
  return rows.filter(isOwedMonthly).map((row) => `lipa ${row.monthly?.name} ya ${row.truckLabel}${paymentOf(row)}`);
}

/** The order that pays all that a supplier lists, where the books have all of it as owed. */
export function payAllOrders(open: Pick<ExpenseImportSession, 'rows' | 'isStatement'>): readonly string[] {
  const isAll = open.isStatement && open.rows.length > 1 && payOrders(open).length === open.rows.length;
  return isAll ? ['zilipe zote kwenye salio letu kwao'] : [];
}

/**
 * "Bima ya T 504 DWS tumeshalipa, toka operations", beside the receipt of costs that are all owed: the order that pays them.
 * They have one name, and one account or supplier has paid them.
 */
export function paymentSaid({ rows }: ExpenseImportSession): string | undefined {
  const [row] = rows;
  const payment = row && paymentOf(row);
  const areAlike = rows.every((each) => each.monthly?.name === row?.monthly?.name && paymentOf(each) === payment);
  if (!payment || !areAlike || !rows.every(isOwedMonthly)) return undefined;
  const trucks = rows.map(({ truckLabel }) => truckLabel).join(' na ');
  return `lipa ${row.monthly?.name} ya ${trucks}${payment}`;
}

const PAYS = /^\W*(?:lipa|pay)\b/i;

/** "Lipa bima ya T 748 DUG", below a file that has it as owed, is an order of its own. */
export function paysOwed(words: string, open: ExpenseImportSession): boolean {
  return PAYS.test(words) && payOrders(open).length > 0;
}

/** "Lipa ile baki ya T 575 DRU", whose lines the books have already: what is owed of them is paid by an order of its own. */
export function paysBooked(words: string, { rows }: ExpenseImportSession): boolean {
  const [plate, another] = platesIn(words);
  const ofTruck = rows.filter(({ file }) => plate && truckPlatesMatch(file.truckHint, plate));
  return SHALL_BE_PAID.test(words) && !another && ofTruck.length > 0 && ofTruck.every(isSettled);
}

const TAKES_FROM = /(?<!\p{L})(?:ku)?toka\s+\p{L}|\bfrom\s+\p{L}/iu;

const TAKES_OUT = /^(?:toa|chukua|withdraw|take)\s+/i;
const OTHER_LINES = /\b(?:(?:z|ny)ingine|zilizobaki|others?|the rest)\b/i;

/** "Toa 45,000 petty cash Dar, chai ya wageni": where no line is for that, none of 45,000 shall be left out. */
function takesCash(words: string, { rows, payers = [] }: ExpenseImportSession): boolean {
  const said = words.trim().replace(JOINING, '');
  const [amount] = readNamedAmounts(said);
  const place = payerPlacesIn(said, payers).find(({ payer }) => payer.id);
  if (!TAKES_OUT.test(said) || !amount || !place) return false;
  const between = said.slice(amount.to, place.from).trim();
  const purpose = said.slice(place.to).replace(/^[\s,.;]+/, '');
  const isKnown = (word: string) =>
    rows.some(({ file, expenseTypeLabel }) => `${file.description} ${expenseTypeLabel}`.toLowerCase().includes(word));
  return (
    /^(?:(?:ku)?toka|kwenye|from)?$/i.test(between) &&
    mayBePurpose(purpose) &&
    !tellsStory(purpose) &&
    !OTHER_LINES.test(purpose) &&
    !purpose
      .toLowerCase()
      .match(/\p{L}{4,}/gu)
      ?.some(isKnown)
  );
}

/**
 * "Posho 50,000 T 742 DZG, petty cash Dar", below the spare parts of that truck: it has no line of this kind or with this
 * amount that could be meant.
 */
export function ordersOtherCost(words: string, open: ExpenseImportSession): boolean {
  // Orders of the store are paid elsewhere, also those that a supplier lists.
  if (paysStockOrder(words) || paysBooked(words, open)) return true;
  if (costsAdded(words, open)) return false;
  if (takesCash(words, open)) return true;
  const { rows, payers } = open;
  const cost = truckCostIn(words);
  const hasAccount = TAKES_FROM.test(words) || payerPlacesIn(words, payers ?? []).some(({ payer }) => payer.id);
  if (!cost || !hasAccount) return false;
  const day = readReplyDate(words);
  return !rows.some(
    ({ file, expenseTypeLabel }) =>
      truckPlatesMatch(file.truckHint, cost.plate) &&
      (file.total === cost.amount ||
        (file.expenseDate === (day ?? file.expenseDate) &&
          [expenseTypeLabel, file.description].some((text) => costKindIn(text) === cost.kind))),
  );
}
