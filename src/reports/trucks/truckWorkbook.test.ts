/*
 * Checks the truck workbook by building its sheets, writing them to bytes and reading those back
 * with the spreadsheet library. What is tested is therefore the finished file, with its sheet
 * names, links and cell texts. The cases cover links between sheets, records without a trip, and
 * invoices that name only a route.
 */
import { read } from '@e965/xlsx';

import { runInSlices } from '@/core/actions/runInSlices';
import { buildReportWorkbookBytes } from '@/reports/writers/reportWorkbook';

import { buildFullTruckWorkbookSheets, type TruckWorkbook } from './truckWorkbook';

/**
 * A report with nothing in it. Each test replaces only the fields it is about.
 */
const REPORT: TruckWorkbook = {
  displayTruck: { registration_number: 'T 123 ABC' },
  trips: [],
  invoices: [],
  expenses: [],
  indirectExpenses: [],
  totals: {
    tripInvoice: 0,
    routeExpense: 0,
    tripProfit: 0,
    totalIndirect: 0,
    truckNetProfit: 0,
    totalInvoiceList: 0,
  },
  reportPeriod: null,
  exportContext: {},
};

async function openWorkbook(report: Partial<TruckWorkbook>) {
  const sheets = await runInSlices(buildFullTruckWorkbookSheets({ ...REPORT, ...report }));
  return read(await buildReportWorkbookBytes(sheets));
}

it('leads from the summary to each trip and back, however much alike their numbers are', async () => {
  // A slash isn't allowed in an Excel sheet name, names that differ only in case clash, and the
  // last number repeats the first. All four still need a sheet of their own.
  const numbers = ['T/1', 'T_1', 't_1', 'T/1'];
  const { Sheets, SheetNames } = await openWorkbook({
    fullReportNaming: true,
    trips: [...numbers.map((trip_number, place) => ({ id: `trip ${place}`, trip_number })), { trip_number: 'no id' }],
    expenses: numbers.map((_, place) => ({ trip_id: `trip ${place}`, description: `cost ${place}`, amount: 1 })),
  });
  // Four trip sheets plus the summary and the non-trip sheet make 6. The trip without an id gets
  // none.
  expect(SheetNames).toHaveLength(numbers.length + 2);
  const links = Object.values(Sheets['Truck Summary'] ?? {}).flatMap((cell) => cell.l?.Target ?? []);
  expect(links).toHaveLength(numbers.length);
  for (const [place, link] of links.entries()) {
    // A link in another form leaves the name empty, and the next expectation then fails on an
    // empty sheet.
    const [, name = ''] = /^#'(.*)'!A1$/.exec(link) ?? [];
    const sheet = Sheets[name] ?? {};
    // The cost text is different for each trip, so it proves that the link leads to the right trip
    // and not just to an existing sheet.
    expect(JSON.stringify(sheet)).toContain(`cost ${place}`);
    expect(sheet.B1.l.Target).toBe("#'Truck Summary'!A1");
  }
});

it('has a sheet for what belongs to no trip', async () => {
  const { Sheets, SheetNames } = await openWorkbook({ invoices: [{ invoice_number: 'INV-9', amount: 5 }] });
  expect(SheetNames).toEqual(['Summary', 'Indirect_Expenses']);
  const text = JSON.stringify(Sheets.Indirect_Expenses);
  expect(text).toContain('No indirect / monthly expense lines for this truck in this export.');
  expect(text).toContain('INV-9');
});

it('gives a trip the invoices that name only its route, and lists each route once', async () => {
  const routes = [{ id: 'r', initial_location: 'Dar', final_location: 'Mbeya' }];
  // The invoice has no trip id, only the route's id. The trip holds the same route under two
  // fields, which must not list it twice.
  const { Sheets, SheetNames } = await openWorkbook({
    trips: [{ id: 't', trip_number: 7, trip_routes: routes, routes }],
    invoices: [{ invoice_number: 'INV-1', route_id: 'r', amount: 5 }],
  });
  expect(SheetNames).toEqual(['Summary', 'Trip_7', 'Indirect_Expenses']);
  const texts = Object.values(Sheets.Trip_7 ?? {}).map((cell) => String(cell.v));
  expect(texts.filter((text) => /^Route \d/.test(text))).toEqual(['Route 1']);
  expect(texts).toContain('INV-1');
  expect(JSON.stringify(Sheets.Indirect_Expenses)).not.toContain('INV-1');
});
