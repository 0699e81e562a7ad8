import { createSeed } from '../review-service/records/seed';
import type { ReviewService } from '../review-service/startReviewService';
import { addCalendarDays } from '../src/core/time/calendarDays';
import type { ExpenseFileRow } from '../src/records/documents/expenseFileRow';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { idOf } from './manyTrucks';
import { startSession } from './startSession';

const LINES = 300;
const EXPENSES = 20_000;
/** This many lines of the file are in the books already. */
const KNOWN = 100;
const SPEED = 200;
const MOST_TRIES = 10;

const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const token = headers.Authorization.replace('Bearer ', '');
  const { buildExpenseImportSession } = await import('@/assistant/imports/importSession');
  const { startBulkReview } = await import('@/assistant/imports/bulkReview');
  const { handleExpenseImportTurn } = await import('@/assistant/imports/importTurn');
  const lines = fillBooks(service);

  const start = performance.now();
  const built = await buildExpenseImportSession(token, 'Fuel.xlsx', lines);
  const read = performance.now();
  await startBulkReview(built);
  const reviewed = performance.now();

  makeRequestsFail(service, createSeed('live').dice('bad line'));
  let open: typeof built | null = built;
  let tries = 0;
  await withFastClock(SPEED, async () => {
    for (; open && tries < MOST_TRIES; tries += 1) {
      const said: string = open.awaitingBulkConfirm ? 'ndio' : 'post zote';
      open = (await handleExpenseImportTurn(said, open, token)).session;
    }
  });

  const booked = lines.map(({ qty, unitPrice }) => countIn(service, qty, unitPrice));
  const isReported = (at: number) => open === null || open.rows[at]?.status === 'posted_ok';
  return {
    title: `Import of ${LINES} lines of fuel into books with ${EXPENSES} expenses`,
    lines: [
      ['from the file to its summary, ms', (read - start).toFixed(0)],
      ['from the summary to the review, ms', (reviewed - read).toFixed(0)],
      ['size of the import that the device saves, KB', (JSON.stringify(built).length / 1000).toFixed(0)],
      ['messages until all were booked', open ? 'never' : String(tries)],
      ['booked twice', String(booked.filter((count) => count > 1).length)],
      ['reported as booked, but missing', String(booked.filter((count, at) => count === 0 && isReported(at)).length)],
    ],
  };
};

function countIn({ live }: ReviewService, litres: number, price: number): number {
  return live.records.expenses.filter(({ item_number, item_price }) => item_number === litres && item_price === price)
    .length;
}

/**
 * Returns the lines of the file. Each truck has two fills on the same day, with the same litres but different prices.
 */
function fillBooks({ live }: ReviewService): readonly ExpenseFileRow[] {
  const { expenses, routes } = live.records;
  const known = [...expenses];
  for (let number = 0; expenses.length < EXPENSES; number += 1) {
    const expense = known[number % known.length];
    const expense_date = addCalendarDays(expense?.expense_date ?? '', -45 * Math.ceil((number + 1) / known.length));
    if (expense) expenses.push({ ...expense, id: idOf('eeee', number), expense_date });
  }
  const driven = routes.filter(({ status }) => status === 'closed');
  const fuel = expenses.find(({ expense_type_name }) => expense_type_name === 'Diesel');
  return Array.from({ length: LINES }, (_, index) => {
    const route = driven[Math.floor(index / 2) % driven.length];
    if (!route || !fuel) throw new Error('No trips.');
    const [qty, unitPrice] = [2000 + Math.floor(index / 2), 2900 + 100 * (index % 2)];
    const day = route.start_date;
    if (index < KNOWN) {
      const { id: route_id, truck_id, truck_registration_number } = route;
      const facts = { item_number: qty, item_price: unitPrice, total_amount: qty * unitPrice, expense_date: day };
      expenses.push({ ...fuel, ...facts, id: idOf('ffff', index), route_id, truck_id, truck_registration_number });
    }
    return {
      rowIndex: index,
      expenseDate: day,
      description: 'Diesel',
      expenseTypeName: 'Diesel',
      qty,
      unitPrice,
      total: qty * unitPrice,
      routeHint: '',
      truckHint: route.truck_registration_number,
      supplierName: '',
    };
  });
}

export default bench;
