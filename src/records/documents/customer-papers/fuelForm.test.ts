/*
 * Pins what is read from customers' fuel papers, from single lines of text up to whole lists of
 * costs. The first tests call the parsers directly, and the later ones go through
 * extractCustomerExpenseFromAsset and readGivenCosts. The server's answers and the text of PDFs
 * come from test helpers, so they have to be set before the call that reads them. Lists named
 * "list.jpg" are read from the text handed in, while the CSV and the PDF come with an empty text,
 * so that only the file can supply their costs.
 */
import { splitFuelProductLabel } from '@/records/documents/fuelWords';
import { answerAddresses, sentRequests } from '../../../../test/platform/httpTransport';
import { pdfs } from '../../../../test/platform/pdfText';
import { extractCustomerExpenseFromAsset } from './fuelForm';
import { parseExpenseDocumentHints, parseExpenseHintsFromFilename } from './fuelFormHints';
import { readGivenCosts } from './givenCosts';

// Litres, price and total have to agree, and a missing one follows from the other two: 1,500,000
// for 500 litres makes 3,000 each, and USD 230 for 200 litres makes 1.15. The same product settles
// what a point means: 200.000 is 200 litres and 4.399 is 4,399 shillings, because that gives
// 879,800. In the VAT case, 350 × 2,500 + 157,500 = 1,032,500, which is 2,950 a litre.
test.each([
  [
    'expense kwa mteja T402KXM 200L bei 4399 tarehe 2026-05-18',
    { truck_plate: 'T402 KXM', quantity: 200, unit_price: 4399, total_amount: 879_800, expense_date: '2026-05-18' },
  ],
  ['t 402 kxm jumla 879800 200L', { truck_plate: 'T402 KXM', quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  ['Diesel Tunduma\n2,850.00 200 570,000.00', { unit_price: 2850, quantity: 200, total_amount: 570_000 }],
  // What was paid, not what is left without VAT.
  ['Fuel 100 L\nSub total 1,000,000\nVAT 180,000\nTotal 1,180,000', { quantity: 100, total_amount: 1_180_000 }],
  ['Jumla: 1.5 milioni\n500L', { quantity: 500, total_amount: 1_500_000, unit_price: 3000 }],
  // One currency: the shillings beside the dollars are no dollars.
  [
    'Diesel 200 L\nUnit price USD 5\nTotal USD 1,000\nTotal TZS 2,500,000',
    { currency: 'usd', quantity: 200, unit_price: 5, total_amount: 1000 },
  ],
  ['Diesel 200 L\nTotal USD 230', { currency: 'usd', quantity: 200, unit_price: 1.15, total_amount: 230 }],
  ['Diesel at USD 1.20 per litre (rate 2600)\n200 L', { currency: 'usd', unit_price: 1.2, total_amount: 240 }],
  ['Litres: 350\nBei 2,500', { quantity: 350, total_amount: 875_000 }],
  // What a litre cost has its VAT, too.
  ['Qty (L): 350\nPrice 2,500\nVAT 157,500\nTotal 1,032,500', { unit_price: 2950, total_amount: 1_032_500 }],
  // Kwacha are never taken off an invoice; shillings beside them are.
  ['Diesel 350 L\nTotal K 8,550.00', { quantity: 350, other_currency: 'ZMW' }],
  ['Diesel 350 L\nTotal ZMW 8,550.00\nTotal TZS 945,000', { unit_price: 2700, total_amount: 945_000 }],
  ['T 742 DZG 200 ltrs jumla laki 9', { quantity: 200, unit_price: 4500, total_amount: 900_000 }],
  ['200L 4399 kwa lita', { quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  ['T402KXM 200L 4399', { quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  ['200L bei ya lita 4399', { quantity: 200, unit_price: 4399, total_amount: 879_800 }],
  // Whichever stands first, nobody buys 4,399 litres at 200 shillings.
  [
    'No Truck Product Litres Price Amount\n1 T402KXM DIESEL 200.00 4,399.00 879,800.00',
    { quantity: 200, unit_price: 4399, total_amount: 879_800, description: 'Diesel 200L' },
  ],
  [
    'Date: 05/18/2026\nDiesel 200.000 lita\nBei 4.399\nJumla 879.800',
    { expense_date: '2026-05-18', quantity: 200, unit_price: 4399, total_amount: 879_800 },
  ],
  // Wherever they stand, litres and price make the total; a rate is no price.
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
  // Only the fields named in a row are compared. A field that must be absent needs an assertion of
  // its own, as in the next test.
  expect(parseExpenseDocumentHints(text)).toMatchObject(hints);
});

test('a plate is no amount, and neither is one in another currency', () => {
  expect(parseExpenseDocumentHints('Diesel 350 L\nTotal K 8,550.00').total_amount).toBeUndefined();
  // The word for a total is followed by no figure here, so neither the 742 of the plate nor the
  // 200 litres may stand in for it.
  expect(parseExpenseDocumentHints('T 742 DZG 200 L jumla haijulikani').total_amount).toBeUndefined();
});

test('reads a file name', () => {
  // Compared as a whole, so that a file name yields no total or price that nobody wrote in it.
  expect(parseExpenseHintsFromFilename('T123ABC 500L tunduma.pdf')).toEqual({
    truck_plate: 'T123 ABC',
    quantity: 500,
    location_hint: 'tunduma',
  });
});

// A label without a product word falls back to "Fuel", and all of it becomes the place, as with
// "ABC Premium".
test.each([
  ['GASOIL TUNDUMA', 'Diesel', 'Tunduma'],
  ['Mafuta', 'Fuel', undefined],
  ['Tunduma', 'Fuel', 'Tunduma'],
  ['ABC Premium', 'Fuel', 'ABC Premium'],
  ['ago dar es', 'Ago', 'Dar Es'],
])('%s is %s', (label, expenseType, location) => {
  expect(splitFuelProductLabel(label)).toEqual({ expenseType, location });
});

test('the device reads on while the server has found no amount, and a reader that fails takes nothing away', async () => {
  const file = { uri: 'fuel.pdf', name: 'fuel.pdf', file: new File(['%PDF'], 'fuel.pdf') };
  // Sets the server's answer anew for each reading of the same file, so that only the server's
  // text and the PDF's text differ between the steps.
  const read = async (found: string) => {
    answerAddresses({ '/assistant/parse-expense-pdf': { data: { data: { text: found } } } });
    return (await extractCustomerExpenseFromAsset(file, 'a.token')).hints;
  };
  // No text has been set for this PDF yet, so whatever the device gets from it must leave the
  // server's hints as they are.
  expect(await read('Diesel 200 L')).toMatchObject({ quantity: 200, expense_type_hint: 'diesel' });
  expect(sentRequests.at(-1)?.body).toEqual({ file_name: 'fuel.pdf', content_base64: 'JVBERg==' });
  // From here on the device finds a price. It completes the server's 200 litres to 600,000, but in
  // the last step it must not displace the 2,900 that the server itself has found.
  pdfs.set('fuel.pdf', 'Price 3,000');
  expect(await read('Diesel 200 L')).toMatchObject({ quantity: 200, unit_price: 3000, total_amount: 600_000 });
  expect(await read('Diesel 200 L bei 2,900')).toMatchObject({ unit_price: 2900, total_amount: 580_000 });
});

test.each([
  ['Baobab Timber, taken at our pump', 'Statement line 2'],
  ['Cash advances to drivers', 'Cash advances to drivers'],
])('above a list without kinds, "%s" makes each cost a "%s"', async (head, kind) => {
  // The total is 150,000 + 200,000. Such a proof lets costsOfList keep lines that name no kind of
  // cost; without it, they would need litres, a kind or a title. The first head speaks of a pump,
  // which mustn't turn these lines into fuel.
  const text = `${head}\n18/04/2026 T 123 ABC 150,000\n19/04/2026 T 124 ABC 200,000\nTotal 350,000`;
  const { costs } = await readGivenCosts({ uri: 'list.jpg', name: 'list.jpg' }, text);
  expect(costs[0]?.expense_type_hint).toBe(kind);
});

test('what a list takes back comes off the cost that it names, and what else it takes off is told', async () => {
  // The credit names LPO 311, so it lowers that fill alone: 200 - 20 = 180 litres, and 620,000 -
  // 62,000 = 558,000. The rebate names no order. With both taken off, the list comes to its stated
  // 905,000.
  const text = [
    'Date Truck Order Litres Price Amount',
    '26/12/2026 T 742 DZG LPO 311 200 L 3,100 620,000',
    '27/12/2026 T 742 DZG LPO 314 120 L 3,100 372,000',
    '28/12/2026 T 742 DZG LPO 311 not taken -20 L 3,100 -62,000',
    '28/12/2026 Rebate -25,000',
    'Total 905,000',
  ].join('\n');
  const { costs, left } = await readGivenCosts({ uri: 'list.jpg', name: 'list.jpg' }, text);
  expect(costs).toMatchObject([{ quantity: 180, total_amount: 558_000 }, { total_amount: 372_000 }]);
  // Exactly one line is left over. The 20 litres taken back are already in the first cost and
  // mustn't be told a second time.
  expect(left).toEqual([expect.stringContaining('Rebate -25,000')]);
});

test('litres alone are no shillings', async () => {
  // No heading names money, so the figures at the line ends move into the litres, and price and
  // total become 0. The 500 below is a sum of litres and proves no costs.
  const text = 'Date Truck Litres\n2026-12-23 T 617 DAR 200\n2026-12-25 T 919 DBP 300\nTotal 500';
  const { costs } = await readGivenCosts({ uri: 'list.jpg', name: 'list.jpg' }, text);
  expect(costs).toMatchObject([
    { quantity: 200, total_amount: 0, expense_type_hint: 'diesel' },
    { quantity: 300, total_amount: 0, expense_type_hint: 'diesel' },
  ]);
});

test('a fill of which a sheet lacks only the truck is one of its costs, and a sum is none', async () => {
  // The second row has no truck, but it has a day, litres and a believable price of 558,000 / 180
  // = 3,100, which is enough in a sheet. The row with 430 litres is the sum of the three, and the
  // 26,660 is 2% of 1,333,000.
  const rows = ['27/12/2026,T 748 DUG,150,465000', '28/12/2026,,180,558000', '28/12/2026,T 748 DUG,100,310000'];
  const file = new File(
    [['Date,Truck,Litres,Amount', ...rows, ',,430,1333000', ',Less 2%,,26660'].join('\n')],
    'list.csv',
  );
  const { costs } = await readGivenCosts({ uri: 'list.csv', name: 'list.csv', file }, '');
  // Comparing the whole list of litres shows both at once: the 180 is kept in its place, and no
  // 430 follows.
  expect(costs.map((cost) => cost.quantity)).toEqual([150, 180, 100]);
});

test('columns of a printed form may have only one blank between them', async () => {
  // In the first and third rows a single blank parts the day from the truck, while plates and
  // routes have single blanks inside them. A blank alone therefore can't tell where a column ends.
  const lines = [
    'No Date        Truck      Route                       Litres      USD',
    '1  12-Apr-2026 T 671 DXT  Dar es Salaam-Lilongwe        250   295.00',
    '2  14/04/2026  T 221 DVF  Dar es Salaam-Kigali          200   236.00',
    '3  18-Apr-2026 T 632 DFU  Lubumbashi-Dar es Salaam      150   177.00',
    '   TOTAL                                                600   708.00',
  ];
  pdfs.set('narrow.pdf', lines.join('\n'));
  const file = { uri: 'narrow.pdf', name: 'narrow.pdf', mimeType: 'application/pdf' };
  // The plates have to come out whole and the days alike, though they are written in two ways. The
  // amounts add up to the printed 708.00, and the litres to 600.
  expect((await readGivenCosts(file, '')).costs).toMatchObject([
    { truck_plate: 'T 671 DXT', expense_date: '2026-04-12', quantity: 250, total_amount: 295 },
    { truck_plate: 'T 221 DVF', expense_date: '2026-04-14', quantity: 200, total_amount: 236 },
    { truck_plate: 'T 632 DFU', expense_date: '2026-04-18', quantity: 150, total_amount: 177 },
  ]);
});
