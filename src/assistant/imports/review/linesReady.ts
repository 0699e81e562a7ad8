/*
 * Writes the part of the review that tells what a yes will book: one label for each ready line,
 * with warnings before and after them. Positions come in from the plan, and readyLines puts the
 * pieces in order; a piece with nothing to say gives an empty list. Labels and the warning about
 * undated receipts are also used for lines that still wait. Nothing here changes a row, so what is
 * wrong is answered by a sentence that the user can send back.
 */
import { besidePaper } from '@/assistant/imports/amounts/amountOnPaper';
import { oddRates } from '@/assistant/imports/amounts/exchangedLines';
import { ordersLike } from '@/assistant/imports/cost-kinds/stockOrders';
import { isStoreOrder } from '@/assistant/imports/cost-kinds/storeGoods';
import { isTillCharge, leavesTill } from '@/assistant/imports/cost-kinds/tillCharges';
import { dayPaidOf } from '@/assistant/imports/payers/dayPaid';
import { hasPaid } from '@/assistant/imports/payers/paymentKnown';
import { discountLines } from '@/assistant/imports/suppliers/creditNotes';
import { tripUnderWay } from '@/assistant/imports/trucks/routeResolution';
import { tellStillOpen } from '@/assistant/money/booking/dues';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { isPictureFile } from '@/records/documents/pickedFile';
import { costKindIn } from '@/records/expenses/costKind';
import { truckOf } from '../importTexts';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  exchangedOf,
  lineAt,
  rowOf,
  writtenCurrency,
} from '../importTypes';
import { beyondBalance } from './beyondBalance';
import { firstLines, type Positions, rowsAt } from './bulkPlan';
import {
  debtLines,
  fundsLines,
  lackingFunds,
  oldBalanceLines,
  partLines,
  payerLines,
  supplierLines,
} from './payersAndDebts';

const MOST_READY = 25;
/**
 * Counts for each kind of warning by itself: up to three doubted days, and up to three late trips.
 */
const MOST_LATE = 3;

/**
 * Three shapes, and the first that fits returns: a cost that leaves a till, a store order, then a
 * cost of a truck. A till cost or store order therefore shows neither truck nor trip. A position
 * without a row gives an empty string.
 */
export function bulkLineLabel({ rows }: ExpenseImportSession, position: number): string {
  const row = rows[position];
  if (!row) return '';
  const { file, routeDetail, routeLabel, expenseTypeLabel, monthly, paidBy, owed, paysOwed, takenBack, bill, ofOwner } =
    row;
  // What is paid is called as the books have it.
  const type = (paysOwed && owed?.typeName) || expenseTypeLabel;
  const line = lineAt(rows, position);
  const exchanged = exchangedOf(row);
  // Stays undefined where nothing was exchanged, and then no brackets follow the amount.
  const written = exchanged && formatMoneyWithCents(exchanged.total, exchanged.currency);
  const inTheirs = written ? ` (${written})` : '';
  if (leavesTill(row)) {
    const ofOffice = bill ? `inalipa ${bill.title}` : ofOwner ? `matumizi ya ${ofOwner.label}` : 'gharama ya ofisi';
    const what = isTillCharge(row) ? `makato ya ${paidBy?.label}` : `${ofOffice}, kutoka ${paidBy?.label}`;
    const facts = [file.expenseDate, file.description, formatMoneyWhole(file.total) + inTheirs, what];
    return `${line}. ${facts.join(' · ')}`;
  }
  if (isStoreOrder(row)) {
    const what = `${file.description}${file.qty > 1 ? ` ×${file.qty}` : ''}`;
    return `${line}. ${[file.expenseDate, what, formatMoneyWhole(file.total), `order ya store, ${row.ofStore?.label}`].join(' · ')}`;
  }
  // Read just where monthly is set; for other lines the next one drops this text.
  const ofTruck = monthly?.isOffTrip ? 'lori halikuwa safarini: gharama ya lori' : `gharama ya mwezi ${monthly?.month}`;
  const ofTrip = monthly ? ofTruck : (routeLabel ?? routeDetail ?? 'route?');
  // Paying 200,000 on a debt with 500,000 unpaid reads "sehemu ya deni", part of it; 500,000 or
  // more reads as the debt itself. A line that has owed but not paysOwed keeps its trip.
  const ofDebt = owed && `inalipa ${file.total < owed.unpaid ? 'sehemu ya ' : ''}deni la ${owed.day}`;
  const route = paysOwed && ofDebt ? ofDebt : ofTrip;
  const isFuel = costKindIn(type) === 'fuel';
  // Empty for a quantity of 1, which on fuel is taken as litres not known: 120 gives "120L", 1
  // gives the type with "lita hazijulikani".
  const count = file.qty > 1 ? ` ×${file.qty}` : '';
  // Who pays by phone gets no litres on his message.
  const what = isFuel ? (count ? `${file.qty}L` : `${type}, lita hazijulikani`) : `${type}${count}`;
  const less = takenBack ? ` (credit note imetoa ${formatMoneyWhole(takenBack.total, writtenCurrency(row))})` : '';
  const money = formatMoneyWhole(file.total) + inTheirs + less + besidePaper(row);
  // When a debt is paid, the day of payment counts, not the day on the paper.
  const day = paysOwed ? dayPaidOf(row) : file.expenseDate;
  const facts = [day, truckOf(row), what, money, route];
  return `${line}. ${facts.join(' · ')}`;
}

/** A receipt without a day that can be read is booked as of today: whoever says yes knows it. */
export function undatedLines({ rows, fileName }: ExpenseImportSession, ready: Positions): readonly string[] {
  // A sheet of the month's costs has no days.
  const hasDay = ({ monthly }: ExpenseImportRow) => !monthly || isPictureFile({ uri: '', name: fileName });
  // Holds line numbers as their user reads them, not positions; rowOf leads from them back to the
  // rows.
  const undated = ready.flatMap((at) => (rows[at]?.file.isUndated && hasDay(rows[at]) ? lineAt(rows, at) : []));
  const [first, another] = undated;
  if (!first) return [];
  // The different days that were put in for the undated lines. If that is one day, and it is
  // today, the warning says so; otherwise it lists the days themselves.
  const days = new Set(
    undated.flatMap((line) => {
      const row = rowOf(rows, line);
      return row ? dayPaidOf(row) : [];
    }),
  );
  const areOfToday = days.size === 1 && days.has(businessDay());
  const told = `⚠ Tarehe ${areOfToday ? 'haikusomeka, nimeweka ya leo' : `si wazi, nimeweka ${[...days].join(', ')}`}`;
  // Measured against all rows, not just those passed in: 3 undated lines of 3 are told as all of
  // them, 3 of 4 by their numbers. A lone line is named by its number too.
  return another && undated.length === rows.length
    ? [`${told} kwa mistari yote. Kama siyo, sema "zote ni za tarehe …".`]
    : [`${told}: mstari ${undated.join(', ')}. Kama siyo, sema "mstari ${first} tarehe …".`];
}

/** "Nimelipa leo", beside the receipt of another day */
function otherDaysSaid({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  // Speaks up just where the day that was said is doubted and differs from the receipt's. The
  // receipt's day stays, and the sentence shows how to take the other.
  return ready.flatMap((at) => {
    const { file, paidDay } = rows[at] ?? {};
    const line = `mstari ${lineAt(rows, at)}`;
    return file && paidDay?.isDoubted && paidDay.day !== file.expenseDate
      ? `⚠ Umesema ililipwa ${paidDay.day}, risiti inasema ${file.expenseDate}: nimechukua ya risiti. Kama siyo, sema "${line} tarehe ${paidDay.day}".`
      : [];
  });
}

/** A digit that a photo has lost puts a cost on a trip of another time. */
function lateLines({ fileName, rows, routesCatalog }: ExpenseImportSession, ready: Positions): readonly string[] {
  // Digits get lost on photos, so files that aren't pictures get no such warning.
  if (!isPictureFile({ uri: '', name: fileName })) return [];
  return ready.flatMap((at) => {
    const row = rows[at];
    // Undated lines are left out, as undatedLines already asks for their day.
    const trip = row && !row.file.isUndated ? tripUnderWay(row, routesCatalog) : '';
    const line = `mstari ${lineAt(rows, at)}`;
    return trip
      ? `⚠ Safari ya ${line} imefungwa, na lori sasa liko safari ${trip}. Kama tarehe si sahihi, sema "${line} tarehe …".`
      : [];
  });
}

function copiedLines({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const lines = ready.flatMap((at) => (rows[at]?.file.isTwice ? lineAt(rows, at) : []));
  return lines.length > 0
    ? [`Risiti ya mstari ${lines.join(', ')} iko mara mbili kwenye picha, nimeihesabu mara moja.`]
    : [];
}

/**
 * Lines without a payer that counts as having paid all share the one word "deni", so they compare
 * as equal below.
 */
const payerOf = ({ paidBy, supplierId }: ExpenseImportRow) => (hasPaid(paidBy, supplierId) ? paidBy.label : 'deni');

/** Where not all of them were paid from one account, each line tells its own. */
function payerBeside({ rows }: ExpenseImportSession, at: number, ready: readonly ExpenseImportRow[]): string {
  const row = rows[at];
  // Two lines paid by one account and a third on debt make each tell its own; three by one account
  // tell nothing here. A till line names its account in its label and gets no addition, yet its
  // payer still counts in the comparison.
  const isTold = !row || leavesTill(row) || ready.every((each) => payerOf(each) === payerOf(row));
  return isTold ? '' : ` · ${payerOf(row)}`;
}

/** What a yes books, who has paid it, and what its user may want to put right. */
export function readyLines(open: ExpenseImportSession, ready: Positions): readonly string[] {
  // Pieces that speak of lines by number get the session with the positions, the others get these
  // rows.
  const readyRows = rowsAt(open, ready);
  return [
    ...supplierLines(readyRows),
    ...payerLines(readyRows),
    ...beyondBalance(open, readyRows),
    ...oddRates(readyRows),
    ...lackingFunds(open, ready),
    ...fundsLines(open),
    ...firstLines(
      ready.map((position) => `  ${bulkLineLabel(open, position)}${payerBeside(open, position, readyRows)}`),
      MOST_READY,
    ),
    ...undatedLines(open, ready),
    ...firstLines(otherDaysSaid(open, ready), MOST_LATE),
    ...firstLines(lateLines(open, ready), MOST_LATE),
    ...copiedLines(open, ready),
    ...tellStillOpen(
      ready.flatMap((at) => {
        const { file, staysOpen, mayPay } = open.rows[at] ?? {};
        return file ? { line: lineAt(open.rows, at), amount: file.total, staysOpen, mayPay } : [];
      }),
    ),
    ...ordersLike(readyRows.map((row) => [lineAt(open.rows, open.rows.indexOf(row)), row])),
    ...partLines(open, ready),
    ...debtLines(open, ready),
    ...oldBalanceLines(readyRows),
    ...discountLines(open, ready),
  ];
}
