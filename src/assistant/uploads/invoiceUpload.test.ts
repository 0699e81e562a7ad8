import { pictures, setReaderAvailable } from '../../../test/platform/textRecognition';
import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
  pictures.set('invoice.jpg', 'TAX INVOICE No. INV-88\nDate 3/3/2026\nBill to: KOPEL\nT 999 ZZZ\nTotal TZS 2,000,000');
  pictures.set('other.jpg', 'TAX INVOICE No. INV-90\nDate 4/3/2026\nBill to: KOPEL\nT 998 ZZZ\nTotal TZS 700,000');
  pictures.set('blank.jpg', '');
});

test('a photographed invoice is read into its draft, which asks on at once; others are named', async () => {
  const talk = startTalk('Accountant');
  await talk.says('hamisha salio');
  const { said, message } = await talk.handsOver(['invoice.jpg', 'b.jpg'], 'scan invoice', 'invoice');
  expect(said).toBe('Uploaded invoice: invoice.jpg');
  expect(message).toMatch(
    /^Nimesoma invoice kutoka picha[\s\S]*Namba: INV-88[\s\S]*Hizi bado: b\.jpg\.[\s\S]*T 999 ZZZ/,
  );
  expect(message).toContain('(Draft ya balance transfer imeghairiwa');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ invoiceNumber: 'INV-88', amount: 2_000_000 });
  // Another invoice takes its place, and nothing of it.
  const other = await talk.handsOver(['other.jpg'], '', 'invoice');
  expect(other.message).toContain('(Draft ya kuunda invoice imeghairiwa');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ invoiceNumber: 'INV-90', amount: 700_000 });
});

test.each([
  ['a dealer offers', 'PROFORMA INVOICE PF-0662\nGURUDUMU TYRES\nT 999 ZZZ\nTotal TZS 6,600,000'],
  ['a dealer takes back', 'CREDIT NOTE CN-0091\nCorrects invoice GT-4410\nTotal TZS 1,560,000'],
  ['we are to pay', 'TAX INVOICE 0448\nIringa Garage\nBill to: QIM TRANSPORT\nT 999 ZZZ\nTotal TZS 944,000'],
  [
    'several trucks brought',
    'HARBO LOGISTICS INVOICE\nT 744 DBK 3,900.00\nT 221 DVF 2,400.00\nTotal USD 6,300',
    /malori 2/,
  ],
  ['others send, whoever they bill', 'ULINZI ESCORT\nANKARA Na. 00391\nKwa: Harbo Group\nT 999 ZZZ\nJUMLA 1,265,000/='],
])('no invoice to a customer is made of what %s', async (_, text, told = /^Hii si invoice yetu kwa mteja/) => {
  pictures.set('paper.jpg', text);
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['paper.jpg'], '', 'invoice')).message).toMatch(told);
  expect(talk.session().invoiceCreateDraft).toBeNull();
});

test("a supplier's bill for a truck becomes its cost where somebody says so, unless the customer is charged with it, and a customer's order an invoice where somebody asks for one", async () => {
  const talk = startTalk('Accountant');
  const head = 'Ulinzi Escort Services\nINVOICE 2026/088\nTo: HARBO CARRIERS LTD';
  pictures.set('bill.jpg', `${head}\nDate 2026-10-18\nEscort T 810 DVD 420,000\nTotal TZS 420,000`);
  const { message, suggestions: [isCost = ''] = [] } = await talk.handsOver(['bill.jpg'], '', 'invoice');
  expect(message).toMatch(/si invoice yetu.*Sijaandaa invoice/);
  expect((await talk.says(isCost)).message).toContain('T 810 DVD');
  await talk.says('ghairi');
  pictures.set(
    'letter.jpg',
    'Rate confirmation, T 810 DVD\nAgreed freight: USD 4,900\nPlease send the\ninvoice from HARBO CARRIERS to Karanga Oils',
  );
  await talk.handsOver(['letter.jpg'], '', 'invoice');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ amount: 4900, invoiceType: 'usd' });
  await talk.says('ghairi');
  pictures.set(
    'order.jpg',
    'TRANSPORT ORDER TT-0558\nTo: QIM TRANSPORT\nTruck T 632 DFU\nAgreed rate USD 4,900\nDetention USD 100 per day',
  );
  await talk.handsOver(['order.jpg'], 'tengeneza invoice', 'invoice');
  expect(talk.session().invoiceCreateDraft).toMatchObject({
    amount: 4900,
    invoiceType: 'usd',
    invoiceNumber: expect.stringMatching(/^QT-\d{4}$/),
    isNextNumber: true,
  });
  await talk.says('ghairi');
  await talk.handsOver(['order.jpg'], '', 'invoice');
  await talk.says('TT wametuma order, tuwape invoice leo');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ amount: 4900, isNextNumber: true });
  await talk.says('ghairi');
  pictures.set('customer.jpg', 'KOPA RIDGE MINING\nPURCHASE ORDER KRM-1874\nDate: 19/10/2026\nTOTAL TZS 5,400,000');
  await talk.handsOver(['customer.jpg'], 'HARBO CARRIERS', 'invoice');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ amount: 5_400_000, routeQuery: 'KOPA RIDGE MINING' });
  await talk.says('ghairi');
  for (const words of ['recharge it to the customer, same total', 'escort, watalipa Karanga Oils']) {
    await talk.handsOver(['bill.jpg'], words, 'invoice');
    expect(talk.session().invoiceCreateDraft).toMatchObject({ amount: 420_000, isNextNumber: true });
    await talk.says('ghairi');
  }
});

test.each([
  ["a customer's own order", '{customer}\nTRANSPORT ORDER TO-118\nPlease quote this order on your invoice'],
  [
    'what a customer of another town has had loaded',
    '{customer}\nP.O. Box 5431, Tanga\nWAYBILL 882\nDestination {town}',
  ],
  ['what a customer writes on a phone', 'Yusuph {customer}\nMzigo umefika\n10:02 J\nSawa\n10:15'],
  ['what a customer writes whose times were misread', 'Yusuph {customer}\nlast t.seen today at. 10:58\nMzigo umefika'],
  ['what a customer asks an invoice for on a phone', 'Yusuph {customer}\nBado hatujapata invoice yake\n11:31'],
  [
    'what a letter asks an invoice for',
    'From: Anna Swai, {customer}\nSent: Monday, 19 October 2026\nTo: Halima Omari\nSubject: Arusha load\nWe never got your invoice.',
  ],
  ['what the company itself has offered', 'HARBO CARRIERS LTD\nPROFORMA PF-0118\nTo: {customer}'],
])('%s is invoiced at its price, without VAT, under the number that follows', async (_, head) => {
  const talk = startTalk('Accountant');
  const route = talk.side.records.routes.find(({ invoice_number }) => !invoice_number);
  const paper = head.replace('{customer}', `${route?.customer_name}`).replace('{town}', `${route?.final_location}`);
  pictures.set('order.jpg', `${paper}\nTruck ${route?.truck_registration_number}\nAgreed freight TZS 6,800,000`);
  await talk.handsOver(['order.jpg'], '', 'invoice');
  const { message } = await talk.says('tarehe ya leo, bila vat');
  expect(message).toMatch(/TZS 6,800,000 \(bila VAT[\s\S]*ndiyo inayofuata kwenye mfumo/);
});

test('an order whose trip is missing in the books is told so, and gets none of another customer', async () => {
  const talk = startTalk('Accountant');
  const truck = talk.side.records.routes.find(({ invoice_number }) => !invoice_number)?.truck_registration_number;
  const order = `MSHUMAA HOUSEHOLD GOODS\nTRANSPORT ORDER TO-118\nTruck ${truck}\nTotal freight TZS 2,400,000`;
  pictures.set('order.jpg', order);
  const { message } = await talk.handsOver(['order.jpg'], '', 'invoice');
  expect(message).toContain(`Safari ya ${truck} kwa MSHUMAA HOUSEHOLD GOODS haipo kwenye mfumo`);
  await talk.says('dated today');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ truckPlate: truck, amount: 2_400_000 });
});

test.each([
  ['Net weight 28,500 kg', '95,000 per tonne', /Kiasi: TZS 2,707,500[\s\S]*Thibitisha\?/],
  ['Contract rate USD 95.00 per tonne', 'tani 28 kwa dola 95', /Kiasi: USD 2,660 [\s\S]*Thibitisha\?/],
])('beside a note of "%s", an invoice at %s waits for a yes', async (printed, price, summary) => {
  const talk = startTalk('Accountant');
  const route = talk.side.records.routes.find(({ invoice_number }) => !invoice_number);
  const truck = `Truck ${route?.truck_registration_number}\n${printed}`;
  pictures.set('load.jpg', `${route?.customer_name}\nDELIVERY NOTE 20981\n${truck}`);
  const { message } = await talk.handsOver(['load.jpg'], `tengeneza invoice, ${price}`, 'invoice');
  expect(message).toMatch(summary);
  expect(talk.side.bookings).toEqual([]);
});

test.each([
  'From Dar es Salaam, loaded 04/10/2026\nTo Lubumbashi',
  'P.O. Box 5431, Tanga\nLoaded 04/10/2026\nDestination Lubumbashi, DRC',
])('a note of what the company has delivered is invoiced at the price beside it, on its trip: %j', async (way) => {
  const talk = startTalk('Accountant');
  const trip = `Truck T 632 DFU\n${way}`;
  pictures.set('note.jpg', `DELIVERY NOTE\nQIM TRANSPORT LTD - DN 1247\nCustomer TWIGATILES\n${trip}`);
  const { message } = await talk.handsOver(['note.jpg'], '6800 usd, rate 2600', 'invoice');
  expect(message).toMatch(/Twiga Tiles · T 632 DFU · going[\s\S]*USD 6,800 · TZS 17,680,000/);
  pictures.set('dealer.jpg', `MKUKI ENERGIES\nDELIVERY NOTE 118\nTo: QIM TRANSPORT\nDiesel\n${trip}`);
  await talk.says('ghairi');
  expect((await talk.handsOver(['dealer.jpg'], '450,000', 'invoice')).message).toContain('Sijarekodi kitu');
});

test.each([
  ['4 containers', 1_400_000],
  // Nobody knows how many.
  ['all containers', undefined],
])('350,000 for each container, beside a note of %s', async (count, amount) => {
  const talk = startTalk('Accountant');
  pictures.set('note.jpg', `KARANGA OILS\nDELIVERY NOTE 7725\nTo: HARBO LOGISTICS\nReceived ${count} in good order`);
  await talk.handsOver(['note.jpg'], '350,000 kila container', 'invoice');
  expect(talk.session().invoiceCreateDraft?.amount).toBe(amount);
});

test.each([
  ['ndio', /USD 6,800 · [\s\S]*ya mwisho kwenye mfumo/],
  ['rate 2610', /USD 6,800 · TZS 17,748,000/],
  ['17,680,000', /USD 6,800 · TZS 17,680,000/],
  ['TZS 680,000', /Kiasi: TZS 680,000 \(/],
])('too little for shillings, in no currency, is asked about: "%s"', async (reply, told) => {
  const talk = startTalk('Accountant');
  const route = talk.side.records.routes.find(({ invoice_number }) => !invoice_number);
  const head = `${route?.customer_name}\nTRANSPORT ORDER TO-118\nDar es Salaam, Tanzania`;
  pictures.set('order.jpg', `${head}\nTruck ${route?.truck_registration_number}\nVAT 0.00\nTotal 6,800.00`);
  expect((await talk.handsOver(['order.jpg'], '', 'invoice')).message).toContain('Kiasi ni USD 6,800? Jibu ndio');
  expect((await talk.says(reply)).message).toMatch(told);
  expect((await talk.says('rate 2650')).message).toMatch(reply.startsWith('TZS') ? /Sikuona/ : /TZS 18,020,000/);
});

test.each([
  [true, 'Sikupata maandishi kwenye picha'],
  [false, 'Kisoma maandishi ya picha hakipatikani'],
])('one without text is typed, reader there: %s', async (isThere, sentence) => {
  setReaderAvailable(isThere);
  const { said, message } = await startTalk('Accountant').handsOver(['blank.jpg'], '', 'invoice');
  expect([said, message]).toEqual(['Uploaded invoice: blank.jpg (OCR empty)', expect.stringContaining(sentence)]);
});
