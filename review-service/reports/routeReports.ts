/*
 * Fills in a route report from stored records and fixed example texts. The question names the
 * route directly or through an invoice, and the route then leads to the customer and the company.
 * Cargo, activities and notes are the same for all routes, while the dates of the days and the
 * stop follow the route's start date.
 */
import type { Records } from '../records/records';

type Question = Readonly<Record<string, string | undefined>>;

/** The data for a printed report about one route. Null if the route doesn't exist. */
export function routeReport({ routes, invoices, customers, pickLists }: Records, asked: Question) {
  const invoice = invoices.find(({ id }) => id === asked.invoiceId);
  // The route id wins over the invoice's route. The || also moves on to the invoice if the route
  // id is an empty text, which ?? wouldn't do.
  const route = routes.find(({ id }) => id === (asked.routeId || invoice?.route_id));
  if (!route) return null;
  // Without a matching invoice from the question, the route's first invoice is used. If there is
  // none, the invoice number stays undefined.
  const billed = invoice ?? invoices.find(({ route_id }) => route_id === route.id);
  const customer = customers.find(({ id }) => id === route.customer_id);
  // Spreading a row that wasn't found gives an empty object, so an unknown registration name
  // leaves the company fields undefined instead of failing.
  const company: Readonly<Record<string, unknown>> = {
    ...pickLists.registrationNames.find((row) => 'name' in row && row.name === route.registration_name),
  };
  // The day number also picks the entry in each list, so the lists need one entry for each day. A
  // start on 2026-02-27 gives 27 and 28 February and 1 and 2 March. The day labels are the hours
  // divided by 24, so 14 h is 0.58 d.
  const days = [0, 1, 2, 3].map((day) => ({
    date: new Date(Date.parse(route.start_date) + day * 86_400_000).toISOString().slice(0, 10),
    activity: ['Loaded and left', 'Stopped at the border', 'Waited at the border', 'On the road'][day],
    hoursLabel: `${[6, 14, 24, 3][day]} h`,
    daysLabel: `${[0.25, 0.58, 1, 0.13][day]} d`,
  }));
  // The stop lasts from 10:00 on the second day to 00:00 on the fourth: 14 + 24 = 38 hours, or
  // 1.58 days. The labels are fixed texts, so change them together with the times.
  return {
    header: {
      company: company.company,
      registrationName: route.registration_name,
      brandAddress: company.address,
      brandPhone: company.phone_number,
      brandTin: company.tin,
      brandVrn: company.vrn,
      truck: route.truck_registration_number,
      trailer: route.trailer_registration_number,
      tripNumber: route.trip_number,
      routeNumber: route.route_number,
      customer: route.customer_name,
      invoiceNumber: billed?.invoice_number,
      customerAddress: customer?.location,
      origin: route.initial_location,
      destination: route.final_location,
      cargo: 'Copper cathodes, 28 bundles',
      quantity: 28,
      quantityUnit: 't',
      routeStatus: route.status,
      tripStatus: route.status,
    },
    driverName: route.driver_name,
    driverPeriods: [{ driverName: route.driver_name, from: route.start_date }],
    audience: asked.audience,
    unit: asked.unit,
    generatedLabel: `${route.start_date} 08:00`,
    missingFields: ['consignee address'],
    arrival: 'Arrived at the customer on the fourth day.',
    offloading: ['Offloading began at 09:00.', 'Offloading ended at 16:30.'],
    daily: days,
    dailyNote: 'Days without a position are left out.',
    stops: [
      {
        location: route.border_name ?? 'Tunduma',
        coordinates: '-9.30000, 32.76000',
        multiDay: true,
        startLabel: `${days[1]?.date} 10:00`,
        endLabel: `${days[3]?.date} 00:00`,
        hoursLabel: '38 h',
        daysLabel: '1.58 d',
        verification: 'confirmed',
        source: 'GPS',
      },
    ],
    totalHoursLabel: '38 h',
    totalDaysLabel: '1.58 d',
    customerClaim: asked.ratePerDay ? `Claim at ${asked.ratePerDay} a day.` : 'No rate was agreed.',
    gaps: ['No position between 02:00 and 05:00.'],
    borders: ['Tunduma.'],
    billingPreview: ['Not billed yet.'],
    factsNote: 'The times come from the GPS tracker.',
  };
}
