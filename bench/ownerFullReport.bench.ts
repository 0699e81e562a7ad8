import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { addTrips } from './manyTrips';
import { LONG_TASK_REPORT_MS, LONGEST_TASK, RECORD_LONG_TASKS, SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const TRUCKS = 40;
const TRIPS = 1000;
const EXPENSES_PER_TRIP = 27;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const name = giveTrucks(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    page.setDefaultTimeout(600_000);
    await signInAs(page, seat.service, 'Admin');
    await page.getByRole('menuitem', { name: 'Truck Owners' }).click();
    await page.getByRole('button', { name: `Load owner report: ${name}` }).click();
    const processor = await page.context().newCDPSession(page);
    await page.evaluate(RECORD_LONG_TASKS);
    const figures: number[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      const press = page.getByRole('button', { name: 'Export Full Report ZIP' });
      await press.waitFor();
      await slowDown(processor, rate);
      await page.waitForTimeout(LONG_TASK_REPORT_MS);
      await page.evaluate(LONGEST_TASK);
      const asked = Date.now();
      const file = page.waitForEvent('download');
      await press.click();
      await file;
      const made = Date.now() - asked;
      await page.waitForTimeout(LONG_TASK_REPORT_MS);
      figures.push([made, await page.evaluate<number>(LONGEST_TASK)]);
      await page.getByRole('button', { name: 'OK', exact: true }).click();
    }
    const labels = ['from the press to the file, ms', 'longest delay of a tap meanwhile, ms (aim: 100)'];
    return {
      title: `The full report, as a ZIP, of an owner with ${TRUCKS} trucks and 30,000 lines, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]?.toFixed(0)).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Gives `TRUCKS` trucks with all their trips to the first owner, and returns the owner's name. */
function giveTrucks(records: Records): string {
  const { owners, trucks, routes } = records;
  const [owner] = owners;
  if (!owner) return '';
  const owned = new Set<string>();
  for (const [place, truck] of trucks.slice(0, TRUCKS).entries()) {
    trucks[place] = { ...truck, owner_id: owner.id };
    owned.add(truck.id);
  }
  routes.splice(0, routes.length, ...routes.filter(({ truck_id }) => owned.has(truck_id)));
  addTrips(records, TRIPS, EXPENSES_PER_TRIP);
  const { invoices, invoicePayments } = records;
  const [payment] = invoicePayments;
  if (!payment) return '';
  const paid = invoices.filter(({ paid_amount }) => paid_amount > 0);
  const payments = paid.map((invoice) => ({
    ...payment,
    id: invoice.id,
    invoice_id: invoice.id,
    amount_paid: invoice.paid_amount,
    invoice,
  }));
  invoicePayments.splice(0, invoicePayments.length, ...payments);
  return owner.full_name;
}

export default bench;
