/*
 * Checks which leg a photographed invoice is matched to, using one shared table of five legs, and
 * then whether a single finished leg fits a picture. Rows vary the plate, date, scanned text and
 * the user's words, so that a different fact decides.
 */
import { emptyInvoiceDraft } from './invoiceDraft';
import { fitsPicture, legOfPicture } from './legOfPicture';

const leg = (
  id: string,
  truck: string,
  way: string,
  customer_name: string,
  start_date: string,
  invoice_number = '',
) => {
  // The way must have " - " between its towns. Leaving Dar es Salaam makes a leg "going", and any
  // other start makes it "return".
  const [initial_location, final_location] = way.split(' - ');
  const route_type = initial_location === 'Dar es Salaam' ? 'going' : 'return';
  const where = { initial_location, final_location, route_type, start_date, status: 'open' };
  return { id, truck_registration_number: truck, customer_name, invoice_number, ...where };
};

/**
 * T 403 DGH has a billed leg out and an unbilled one back, so its plate alone can't settle the
 * leg.
 */
const LEGS = [
  leg('billed', 'T 403 DGH', 'Dar es Salaam - Lilongwe', 'Jengo Cement Works', '2026-10-11', 'QT-1'),
  leg('back', 'T 403 DGH', 'Lilongwe - Dar es Salaam', 'Karanga Oils', '2026-10-19'),
  leg('kigali', 'T 315 DXS', 'Dar es Salaam - Kigali', 'Mto Copper Traders', '2026-10-16'),
  leg('to kigali', 'T 575 DRU', 'Dar es Salaam - Kigali', 'Umoja Relief Logistics', '2026-10-12'),
  leg('from kigali', 'T 575 DRU', 'Kigali - Dar es Salaam', 'Mto Copper Traders', '2026-10-19'),
];

it.each([
  ['written before the truck left', 'T 403 DGH', '2026-10-18', 'KARANGA OILS\nTRANSPORT LILONGWE-DAR', '', 'back'],
  ['written a second time', 'T 403 DGH', '2026-10-12', 'Jengo Cement Works\nDar es Salaam to Lilongwe', '', 'billed'],
  ['whose way only its user says', 'T 403 DGH', '2026-10-18', '', 'safari ya kurudi', 'back'],
  [
    'in the chat of a man of its customer',
    'T 575 DRU',
    '2026-10-20',
    'Thomas (Umoja Relief)\nSend the invoice please',
    '',
    'to kigali',
  ],
  ['without a readable truck', undefined, '2026-10-14', 'Mto Copper Traders\nDar es Salaam - Kigali', '', 'kigali'],
  ['with a misread truck', 'T 315 DXG', '2026-10-16', 'Mto Copper Traders\nDar es Salaam - Kigali', '', undefined],
])('finds the leg of an invoice %s', (_, truckPlate, invoiceDate, scannedText, words, id) => {
  const found = legOfPicture({ ...emptyInvoiceDraft(), truckPlate, invoiceDate, scannedText }, LEGS, words);
  // Without a sure leg, the first candidate still counts: T 315 DXG is no truck here, but T 315
  // DXS is close enough to put "kigali" first.
  expect([found.leg?.id, found.candidates[0]?.id]).toEqual([id, id ?? 'kigali']);
});

it.each([
  ['2026-10-20', 'Maize, Dar es Salaam port to Kibaha store', '', false],
  ['2026-10-20', 'Dar es Salaam - Kigali', '', true],
  ['2026-10-20', 'Maize', 'safari ya Kigali', true],
  ['2026-09-18', 'Maize', '', true],
])(
  'a leg of its customer is that of a picture of %s only where it fits: "%s", "%s"',
  (invoiceDate, scannedText, words, is) => {
    // 2026-09-18 is a day before the start, yet fits, because seven days later is 2026-09-25,
    // within the leg.
    const ended = {
      ...leg('ended', 'T 249 DGQ', 'Dar es Salaam - Kigali', 'Ziwa', '2026-09-19'),
      end_date: '2026-09-27',
    };
    expect(fitsPicture({ ...emptyInvoiceDraft(), fromScan: true, invoiceDate, scannedText }, ended, words)).toBe(is);
  },
);
