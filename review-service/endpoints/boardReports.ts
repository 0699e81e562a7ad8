/*
 * Builds board reports from the records in call.var.side each time one is asked for, without
 * changing those records. Several handlers pass their board to replyOrFile as a function. It
 * answers with the board itself or, when the query has a format, with a file made from the board's
 * rows. For the file, recordsOf flattens the nested board into one list of records. The handlers
 * for Registration Names and route reports answer with JSON directly, and a position or route
 * report that can't be found becomes a 404.
 */
import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { type Call, endpoints, refuse, reply } from '../call';
import { sumOf } from '../listPages';
import { madeFile, tableOf } from '../madeFiles';
import { countedExpenses } from '../records/expenses';
import { liveVehicles } from '../reports/liveVehicles';
import { operatingExpenses } from '../reports/operatingExpenses';
import { registrationParties, registrationPosition } from '../reports/registrationPositions';
import { routeReport } from '../reports/routeReports';
import { trucksWithFinance } from './fleet';

export const boardReportEndpoints = endpoints()
  .get('/gps/operations', (call) => {
    // Only the number of live vehicles matters below. With 12 of them, the rows are built from the
    // first 12 trucks in the records, in list order.
    const { vehicles } = liveVehicles(call.var.side.records, true);
    const { routes, trucks } = call.var.side.records;
    const rows = trucks.slice(0, vehicles.length).map((truck, index) => {
      // The search stops at the truck's first open route. A truck without one still gets a row,
      // with empty text for customer, destination and fence.
      const route = routes.find(({ truck_id, status }) => truck_id === truck.id && status === 'open');
      // State and position follow from the row's index. Indexes 0, 5 and 10 are stopped, and 0 and
      // 9 are offline, so one row can be both. Index 5 is placed at latitude -6.9 and longitude
      // 38.95.
      return {
        plate: truck.registration_number,
        bucket: index % 5 === 0 ? 'stopped' : 'moving',
        offline: index % 9 === 0,
        customerName: route?.customer_name ?? '',
        finalLocation: route?.final_location ?? '',
        gpsTime: `${call.var.side.records.routes[0]?.start_date} 07:30`,
        insideFence: route?.current_position ?? '',
        latitude: -6.8 - index / 50,
        longitude: 39.2 - index / 20,
        accumulatedDistanceRaw: 125_000 + index,
      };
    });
    const poll = { enabled: true, lastPollError: '' };
    const counts = { moving: rows.filter(({ bucket }) => bucket === 'moving').length, gps_offline: 2 };
    const systemHealth = {
      status: 'ok',
      received: rows.length,
      matched: rows.length - 1,
      unmatched: 1,
      lastSync: '07:31 EAT',
      api: { status: 'OK', checkedAt: '07:31 EAT' },
      push: { status: 'OK', registeredDevices: 14 },
      scheduledJobs: [{ name: 'Daily kilometres', lastRun: '06:00 EAT', schedule: 'each morning' }],
    };
    return reply(call, {
      speedUnit: 'km/h',
      poll,
      providerHealth: { status: 'ok' },
      systemHealth,
      counts,
      trucks: rows,
    });
  })
  .get('/reports/financial-exceptions', (call) =>
    replyOrFile(call, () => ({
      exceptions: countedExpenses(call.var.side.records)
        .filter(({ unpaid_amount }) => unpaid_amount > 0)
        .slice(0, 300)
        .map(({ id, expense_name, unpaid_amount, truck_registration_number }) => ({
          id,
          title: `${expense_name} ${truck_registration_number ?? ''}`,
          kind: 'unpaid_expense',
          severity: unpaid_amount > 1_000_000 ? 'high' : 'normal',
          detail: `${formatMoneyWhole(unpaid_amount)} is still to be paid`,
          openModuleId: 'expenses',
        })),
    })),
  )
  .get('/reports/truck-profit', (call) =>
    replyOrFile(call, () => ({
      lines: trucksWithFinance(call.var.side.records).map((truck) => ({
        truckId: truck.id,
        plate: truck.registration_number,
        status: truck.status,
        revenue: truck.total_truck_invoice,
        verifiedCosts: truck.total_truck_expenses + truck.total_truck_monthly_indirect,
        profit: truck.total_truck_net_profit,
      })),
    })),
  )
  .get('/reports/trip-control', (call) =>
    replyOrFile(call, () => ({
      rows: call.var.side.records.routes.slice(0, 250).map((route, index) => ({
        tripId: route.trip_id,
        routeId: route.id,
        plate: route.truck_registration_number,
        current: route.current_stage,
        missingPod: index % 3 === 0,
        unclosed: route.status === 'open',
      })),
    })),
  )
  .get('/reports/diesel-duplicates', (call) =>
    replyOrFile(call, () => {
      const expenses = countedExpenses(call.var.side.records);
      // The pattern ignores case and matches anywhere in the name, so "Diesel Dar" and "FUEL" both
      // count as fills.
      const fills = expenses.filter(({ expense_name }) => /diesel|fuel/i.test(expense_name));
      // The cut comes after the filter, so these are up to 30 fills and not the fills among the
      // first 30 expenses.
      const unmatchedFills = fills.slice(0, 30).map((fill) => ({
        id: fill.id,
        plate: fill.truck_registration_number,
        litres: fill.item_number,
        amount: fill.total_amount,
        date: fill.expense_date,
      }));
      // The order of the keys matters for a file: recordsOf goes through them in turn, so the
      // fills come before the spare parts in the same table.
      return {
        diesel: { unmatchedFills },
        spareParts: [{ id: 'p1', reason: 'Two batteries for T 101 ABC in one week' }],
      };
    }),
  )
  .get('/reports/operating-expenses', (call) =>
    replyOrFile(call, () => operatingExpenses(call.var.side.records, call.req.query())),
  )
  .get('/metadata/registration-names', (call) => reply(call, call.var.side.records.pickLists.registrationNames))
  .get('/registration-names/:id/position', (call) => {
    const position = registrationPosition(call.var.side.records, call.req.param('id'));
    return position ? reply(call, position) : refuse(call, 404, 'This Registration Name no longer exists.');
  })
  .get('/registration-names/:id/statement', (call) => {
    const { side, party_id: partyId } = call.req.query();
    const { invoices, stockOrders, pickLists } = call.var.side.records;
    // The check for an id lets the search pass over pick list entries that have none.
    const name = pickLists.registrationNames.find((row) => 'id' in row && row.id === call.req.param('id'));
    // Only the exact value "supplier" selects stock orders. Any other side, or none, selects
    // customer invoices. A missing or empty party_id keeps all parties of this Registration Name.
    // Both branches must give total, paid and outstanding, because the sums below read them from
    // either kind of row.
    const rows =
      side === 'supplier'
        ? stockOrders
            .filter(
              (order) => order.order_person_id === call.req.param('id') && (!partyId || order.supplier_id === partyId),
            )
            .map((order) => ({
              date: order.order_date,
              reference: order.order_number,
              total: order.total_order_price,
              paid: order.paid_amount,
              outstanding: order.unpaid_amount,
            }))
        : invoices
            .filter((row) => row.invoice_person === call.req.param('id') && (!partyId || row.customer_id === partyId))
            .map((row) => ({
              date: row.invoice_date,
              reference: row.invoice_number,
              truck: row.registration_number,
              total: row.total_amount,
              paid: row.paid_amount,
              outstanding: row.unpaid_amount,
            }));
    // The rows are matched by id alone, so they don't depend on the name being found; without it
    // the name is empty text. Outstanding is the sum of the stored unpaid amounts and isn't
    // calculated as total minus paid.
    return reply(call, {
      registrationName: name && 'name' in name ? name.name : '',
      statement: {
        total: sumOf(rows, ({ total }) => total),
        paid: sumOf(rows, ({ paid }) => paid),
        outstanding: sumOf(rows, ({ outstanding }) => outstanding),
        openingNote: "The opening balances aren't known.",
        rows,
      },
    });
  })
  .get('/registration-names/parties/:side/:partyId', (call) => {
    const { side, partyId } = call.req.param();
    return reply(call, { groups: registrationParties(call.var.side.records, side, partyId) });
  })
  .get('/route-reports', (call) => {
    const report = routeReport(call.var.side.records, call.req.query());
    return report ? reply(call, report) : refuse(call, 404, 'This record has no linked route.');
  });

/**
 * Takes a function so that the board is built once, in whichever branch is chosen. An empty format
 * counts as none and gives the plain board. Other values go to madeFile unchanged.
 */
async function replyOrFile(call: Call, read: () => object) {
  const { format } = call.req.query();
  return reply(call, format ? await madeFile('board', format, tableOf(recordsOf(read()))) : read());
}

/**
 * Collects the rows of a board at whatever depth its lists are. An object is searched value by
 * value, and an array ends the search, so a list inside a row isn't opened. Single values such as
 * text or numbers give no rows. For example, { diesel: { unmatchedFills: [a, b] }, spareParts: [c]
 * } becomes [a, b, c].
 */
function recordsOf(board: unknown): readonly JsonRecord[] {
  if (Array.isArray(board)) return readRecords(board);
  return isJsonRecord(board) ? Object.values(board).flatMap(recordsOf) : [];
}
