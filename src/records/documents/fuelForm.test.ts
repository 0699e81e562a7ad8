/*
 * Checks how the text of fuel forms, file names and product labels becomes expense hints, and how
 * the readers of one PDF complete each other. The tables and the file name test pass literal text
 * to a function and compare the result. The last test follows the whole path: answerAddresses sets
 * the server's reply, pdfs sets the text found on the device, and sentRequests shows what was
 * sent. Its reads must stay in this order, because the entry put into pdfs is still there for the
 * read after it.
 */
import { answerAddresses, sentRequests } from '../../../test/platform/httpTransport';
import { pdfs } from '../../../test/platform/pdfText';
import { parseExpenseDocumentHints, parseExpenseHintsFromFilename } from './fuelFormHints';
import { extractCustomerExpenseFromAsset } from './fuelFormText';
import { splitFuelProductLabel } from './fuelWords';

// Figures that the text leaves out are calculated: 230 dollars for 200 litres give a price of
// 1.15, and 200 litres at 4,399 give a total of 879,800.
test.each([
  [
    'expense kwa mteja T402KXM 200L bei 4399 tarehe 2026-05-18',
    { truck_plate: 'T402 KXM', quantity: 200, unit_price: 4399, total_amount: 879_800, expense_date: '2026-05-18' },
  ],
  ['t 402 kxm jumla 879800 200L', { truck_plate: 'T402 KXM', quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  ['Diesel Tunduma\n2,850.00 200 570,000.00', { unit_price: 2850, quantity: 200, total_amount: 570_000 }],
  // The total with VAT counts, not the amount without it.
  ['Fuel 100 L\nSub total 1,000,000\nVAT 180,000\nTotal 1,180,000', { quantity: 100, total_amount: 1_180_000 }],
  ['Jumla: 1.5 milioni\n500L', { quantity: 500, total_amount: 1_500_000, unit_price: 3000 }],
  // The shillings beside a dollar amount aren't read as dollars.
  [
    'Diesel 200 L\nUnit price USD 5\nTotal USD 1,000\nTotal TZS 2,500,000',
    { currency: 'usd', quantity: 200, unit_price: 5, total_amount: 1000 },
  ],
  ['Diesel 200 L\nTotal USD 230', { currency: 'usd', quantity: 200, unit_price: 1.15, total_amount: 230 }],
  ['Litres: 350\nBei 2,500', { quantity: 350, total_amount: 875_000 }],
  // The unit price includes VAT.
  ['Qty (L): 350\nPrice 2,500\nVAT 157,500\nTotal 1,032,500', { unit_price: 2950, total_amount: 1_032_500 }],
  // Amounts in kwacha aren't used, but shillings beside them are.
  ['Diesel 350 L\nTotal K 8,550.00', { quantity: 350, other_currency: 'ZMW' }],
  ['Diesel 350 L\nTotal ZMW 8,550.00\nTotal TZS 945,000', { unit_price: 2700, total_amount: 945_000 }],
  ['T 742 DZG 200 ltrs jumla laki 9', { quantity: 200, unit_price: 4500, total_amount: 900_000 }],
  ['200L 4399 kwa lita', { quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  ['T402KXM 200L 4399', { quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  ['200L bei ya lita 4399', { quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  // The order of the columns doesn't matter, because nobody buys 4,399 litres at 200 shillings.
  [
    'No Truck Product Litres Price Amount\n1 T402KXM DIESEL 200.00 4,399.00 879,800.00',
    { quantity: 200, unit_price: 4399, total_amount: 879_800, description: 'Diesel 200L' },
  ],
  [
    'Date: 05/18/2026\nDiesel 200.000 lita\nBei 4.399\nJumla 879.800',
    { expense_date: '2026-05-18', quantity: 200, unit_price: 4399, total_amount: 879_800 },
  ],
  // Litres and price are found anywhere if their product is the total. An exchange rate isn't a price.
  ['Diesel (L): 180\n@ 3,080\n= 554,400 TZS', { quantity: 180, unit_price: 3080, total_amount: 554_400 }],
  [
    'Diesel 250 L\nAmount K 7,000.00\nEquivalent TZS 840,000 (rate 120)',
    { quantity: 250, unit_price: 3360, total_amount: 840_000 },
  ],
  ['T 952 DZX\nDriver allowance TZS 150,000', { total_amount: 150_000, expense_type_hint: 'driver allowance' }],
  ['1,050 L bei 3000', { quantity: 1050, total_amount: 3_150_000 }],
  [
    'Bill to: Kopa Ridge Mining\nDelivery date: 18/05/2026',
    { customer_name: 'Kopa Ridge Mining', expense_date: '2026-05-18' },
  ],
])('reads "%s"', (text, hints) => {
  // toMatchObject ignores further hints, such as the description, so a pair lists only what it is
  // about.
  expect(parseExpenseDocumentHints(text)).toMatchObject(hints);
});

test('a plate is no amount, and neither is one in another currency', () => {
  // The general search for a total must not bring back the 8,550 either.
  expect(parseExpenseDocumentHints('Diesel 350 L\nTotal K 8,550.00').total_amount).toBeUndefined();
  // 742 belongs to the plate and 200 to the litres. Both are cut out before a total is sought,
  // which leaves no number.
  expect(parseExpenseDocumentHints('T 742 DZG 200 L jumla haijulikani').total_amount).toBeUndefined();
});

test('reads a file name', () => {
  // toEqual also rejects hints that aren't listed. No fuel type may appear, because the name has
  // neither "diesel" nor "petrol".
  expect(parseExpenseHintsFromFilename('T123ABC 500L tunduma.pdf')).toEqual({
    truck_plate: 'T123 ABC',
    quantity: 500,
    location_hint: 'tunduma',
  });
});

test.each([
  ['GASOIL TUNDUMA', 'Diesel', 'Tunduma'],
  ['Mafuta', 'Fuel', undefined],
  ['Tunduma', 'Fuel', 'Tunduma'],
  ['ABC Premium', 'Fuel', 'ABC Premium'],
  ['ago dar es', 'Ago', 'Dar Es'],
])('%s is %s', (label, expenseType, location) => {
  // For toEqual, a location of undefined equals a missing one.
  expect(splitFuelProductLabel(label)).toEqual({ expenseType, location });
});

test('the device reads on while the server has found no amount, and a reader that fails takes nothing away', async () => {
  const file = { uri: 'fuel.pdf', name: 'fuel.pdf', file: new File(['%PDF'], 'fuel.pdf') };
  const read = async (found: string) => {
    answerAddresses({ '/assistant/parse-expense-pdf': { data: { data: { text: found } } } });
    return (await extractCustomerExpenseFromAsset(file, 'a.token')).hints;
  };
  // This text has litres but no amount, so the device's readers are tried too. They add nothing
  // here, and the litres must survive.
  expect(await read('Diesel 200 L')).toMatchObject({ quantity: 200, expense_type_hint: 'diesel' });
  expect(sentRequests.at(-1)?.body).toEqual({ file_name: 'fuel.pdf', content_base64: 'JVBERg==' });
  pdfs.set('fuel.pdf', 'Price 3,000');
  // The litres come from the server and the price from the PDF. Only reading both texts together
  // gives 200 × 3,000 = 600,000.
  expect(await read('Diesel 200 L')).toMatchObject({ quantity: 200, unit_price: 3000, total_amount: 600_000 });
  // Now the server's text has a price, so the 3,000 in the PDF isn't read: 200 × 2,900 = 580,000.
  expect(await read('Diesel 200 L bei 2,900')).toMatchObject({ unit_price: 2900, total_amount: 580_000 });
});
