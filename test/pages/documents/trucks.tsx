import type { JsonRecord } from '@/core/json/jsonRecord';
import { buildUserDisplayNameMap } from '@/reports/trucks/nameReaders';
import { buildTruckDateRangeExportBundle } from '@/reports/trucks/truckPeriod';
import { shareTruckDetailPdf } from '@/reports/trucks/truckReportPdf';
import { shareTruckDetailXlsx } from '@/reports/trucks/truckWorkbook';
import { DocumentButtons, type ReviewRecords } from '../kit/DocumentButtons';

const FIRST_DAY = '2026-01-01';

async function truckReport(records: ReviewRecords) {
  const displayTruck = await records.first('/trucks');
  const [trips, expenses, invoices, indirectExpenses, users] = await Promise.all([
    records.list(`/trips?truck_id=${displayTruck.id}&include_routes=true`),
    records.list(`/expenses/trucks/${displayTruck.id}`),
    records.list(`/invoices/trucks/${displayTruck.id}`),
    records.list(`/monthly-expenses/trucks/${displayTruck.id}`),
    records.list('/users'),
  ]);
  const tripOfRoute = new Map(
    trips.flatMap(({ id, routes }) => (Array.isArray(routes) ? routes : []).map((route: JsonRecord) => [route.id, id])),
  );
  const bundle = buildTruckDateRangeExportBundle({
    fromYmd: FIRST_DAY,
    toYmd: '',
    trips,
    expenses,
    // In a truck's list, invoices have a route but no trip.
    invoices: invoices.map((invoice) => ({ ...invoice, trip_id: tripOfRoute.get(invoice.route_id) })),
    indirectExpenses,
    transactions: [],
  });
  return {
    fileBase: `truck ${displayTruck.registration_number}`,
    displayTruck,
    trips: bundle.filteredTrips,
    invoices: bundle.filteredInvoices,
    expenses: bundle.filteredExpenses,
    indirectExpenses: bundle.filteredIndirect,
    totals: bundle.totals,
    reportPeriod: { ...bundle, fromYmd: FIRST_DAY, toYmd: '' },
    exportContext: { userNameById: buildUserDisplayNameMap(users) },
  };
}

export default function Trucks() {
  return (
    <DocumentButtons
      documents={{
        'Truck report': async (records) => {
          const report = await truckReport(records);
          await shareTruckDetailPdf({
            ...report,
            title: `Lori: ${report.displayTruck.registration_number}`,
            transactions: [],
          });
        },
        'Truck workbook': async (records) => shareTruckDetailXlsx(await truckReport(records)),
      }}
    />
  );
}
