/*
 * Hands pictured papers to a conversation and checks what becomes of them: an invoice draft, a
 * cost or a refusal. The text comes from the shared `pictures` map, which pairs a file name with
 * what is read from it, so a paper must be set there before `handsOver` is called. The checks then
 * look at the reply, at what is recorded as said, or at `invoiceCreateDraft` in the session. A
 * draft stays in its talk, so a test goes on with the same talk only where a second paper should
 * meet what the first one left.
 */
import { pictures, setReaderAvailable } from '../../../test/platform/textRecognition';
import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
  pictures.set('invoice.jpg', 'TAX INVOICE No. INV-88\nDate 3/3/2026\nBill to: KOPEL\nT 999 ZZZ\nTotal TZS 2,000,000');
  // Number and total differ from the first picture, so a value left over from the replaced draft
  // would fail the check.
  pictures.set('other.jpg', 'TAX INVOICE No. INV-90\nDate 4/3/2026\nBill to: KOPEL\nT 998 ZZZ\nTotal TZS 700,000');
  pictures.set('blank.jpg', '');
});

test('a photographed invoice is read into its draft, which asks on at once; others are named', async () => {
  const talk = startTalk('Accountant');
  // Opens a balance transfer first, so that the upload has a draft to cancel.
  await talk.says('hamisha salio');
  const { said, message } = await talk.handsOver(['invoice.jpg', 'b.jpg'], 'scan invoice', 'invoice');
  expect(said).toBe('Uploaded invoice: invoice.jpg');
  // `b.jpg` has no text in the map: it is only named, to be sent on its own. `[\s\S]*` crosses
  // line breaks, so the pattern fixes the order of the parts but not their layout.
  expect(message).toMatch(
    /^Nimesoma invoice kutoka picha[\s\S]*Namba: INV-88[\s\S]*Pakia nyingine moja moja: b\.jpg\.[\s\S]*T 999 ZZZ/,
  );
  expect(message).toContain('(Draft ya balance transfer imeghairiwa');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ invoiceNumber: 'INV-88', amount: 2_000_000 });
  // The second invoice replaces the first one completely.
  const other = await talk.handsOver(['other.jpg'], '', 'invoice');
  expect(other.message).toContain('(Draft ya kuunda invoice imeghairiwa');
  expect(talk.session().invoiceCreateDraft).toMatchObject({ invoiceNumber: 'INV-90', amount: 700_000 });
});

test.each(['invoice', 'customer_expense'] as const)(
  'a paper (%s) without a real day is of today, and says so',
  async (is) => {
    const text = 'Bill to: KOPEL\nT 999 ZZZ\nDiesel 400 L\nTotal TZS 2,000,000';
    const talk = startTalk('Accountant');
    // Neither 18 nor 16 can be a month, so this is no date in either order, while 18/10/2026 below
    // can only be 18 October.
    pictures.set('paper.jpg', `TAX INVOICE No. INV-88\nDate 18/16/2026\n${text}`);
    expect((await talk.handsOver(['paper.jpg'], '', is)).message).toContain('Tarehe haikusomeka, nimeweka ya leo');
    pictures.set('paper.jpg', `TAX INVOICE No. INV-89\nDate 18/10/2026\n${text}`);
    expect((await talk.handsOver(['paper.jpg'], '', is)).message).not.toContain('haikusomeka');
  },
);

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
  // Rows without a third item get the default pattern. Only the one with two trucks (3,900 + 2,400
  // = 6,300) brings its own.
  expect((await talk.handsOver(['paper.jpg'], '', 'invoice')).message).toMatch(told);
  expect(talk.session().invoiceCreateDraft).toBeNull();
});

test("a supplier's bill for a truck becomes its cost, and a customer's order an invoice where somebody asks for one", async () => {
  const talk = startTalk('Accountant');
  const head = 'Ulinzi Escort Services\nINVOICE 2026/088\nTo: HARBO CARRIERS LTD';
  pictures.set('bill.jpg', `${head}\nDate 2026-10-18\nEscort T 810 DVD 420,000\nTotal TZS 420,000`);
  expect((await talk.handsOver(['bill.jpg'], '', 'invoice')).message).toMatch(
    /si invoice yetu[\s\S]*Naiweka kama gharama[\s\S]*T 810 DVD/,
  );
  pictures.set(
    'order.jpg',
    'TRANSPORT ORDER TT-0558\nTo: QIM TRANSPORT\nTruck T 632 DFU\nAgreed rate USD 4,900\nDetention USD 100 per day',
  );
  await talk.handsOver(['order.jpg'], 'tengeneza invoice', 'invoice');
  // Only the agreed 4,900 is billed: the 100 per day isn't added, and TT-0558 isn't taken for an
  // invoice number.
  expect(talk.session().invoiceCreateDraft).toMatchObject({
    amount: 4900,
    invoiceType: 'usd',
    invoiceNumber: undefined,
  });
});

test.each([
  [true, 'Sikupata maandishi kwenye picha'],
  [false, 'Kwa sasa siwezi kusoma maandishi kwenye picha'],
])('one without text is typed, reader there: %s', async (isThere, sentence) => {
  setReaderAvailable(isThere);
  const { said, message } = await startTalk('Accountant').handsOver(['blank.jpg'], '', 'invoice');
  // The recorded words are the same in both rows; only the reply tells the two cases apart.
  expect([said, message]).toEqual(['Uploaded invoice: blank.jpg (OCR empty)', expect.stringContaining(sentence)]);
});
