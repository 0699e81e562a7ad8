import { findScannedInvoiceLeg } from './findScannedInvoiceLeg';
import { emptyInvoiceDraft } from './invoiceDraft';

const leg = (
  id: string,
  truck: string,
  way: string,
  customer_name: string,
  start_date: string,
  invoice_number = '',
) => {
  const [initial_location, final_location] = way.split(' - ');
  const route_type = initial_location === 'Dar es Salaam' ? 'going' : 'return';
  const where = { initial_location, final_location, route_type, start_date, status: 'open' };
  return { id, truck_registration_number: truck, customer_name, invoice_number, ...where };
};

const LEGS = [
  leg('billed', 'T 403 DGH', 'Dar es Salaam - Lilongwe', 'Jengo Cement Works', '2026-10-11', 'QT-1'),
  leg('back', 'T 403 DGH', 'Lilongwe - Dar es Salaam', 'Karanga Oils', '2026-10-19'),
  leg('kigali', 'T 315 DXS', 'Dar es Salaam - Kigali', 'Mto Copper Traders', '2026-10-16'),
  leg('from kigali', 'T 575 DRU', 'Kigali - Dar es Salaam', 'Mto Copper Traders', '2026-10-19'),
];

it.each([
  ['written before the truck left', 'T 403 DGH', '2026-10-18', 'KARANGA OILS\nTRANSPORT LILONGWE-DAR', '', 'back'],
  ['written a second time', 'T 403 DGH', '2026-10-12', 'Jengo Cement Works\nDar es Salaam to Lilongwe', '', 'billed'],
  ['whose way only its user says', 'T 403 DGH', '2026-10-18', '', 'safari ya kurudi', 'back'],
  ['without a readable truck', undefined, '2026-10-14', 'Mto Copper Traders\nDar es Salaam - Kigali', '', 'kigali'],
  ['with a misread truck', 'T 315 DXG', '2026-10-16', 'Mto Copper Traders\nDar es Salaam - Kigali', '', undefined],
])('finds the leg of an invoice %s', (_, truckPlate, invoiceDate, scannedText, words, id) => {
  const found = findScannedInvoiceLeg({ ...emptyInvoiceDraft(), truckPlate, invoiceDate, scannedText }, LEGS, words);
  expect([found.leg?.id, found.candidates[0]?.id]).toEqual([id, id ?? 'kigali']);
});
