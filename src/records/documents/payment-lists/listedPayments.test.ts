/*
 * Feeds the recognised text of account screens to the list reader, each screen with another order
 * of name, amount, day and details. Most tests compare the payments of `readPaymentList`; one
 * sends the texts of `slipsOfList` through the slip parser, as if each payment were a slip of its
 * own. Payments must match in number and order, but fields that a test leaves out aren't compared.
 */
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { readPaymentList, slipsOfList } from './listedPayments';

// The sign decides `isReceived` and is dropped from the amount, which stays text with its commas:
// "-85,000" becomes "85,000", not received.
test('payments of a list have their name, also where the amount is a line of its own below it', () => {
  const screen = [
    'Miamala ya karibuni',
    'Chakula Bora Drivers Canteen\n-85,000\n29/12/2026 13:05 - Lipa namba',
    'Mama Neema -40,000\n28/12/2026 19:22 - Kutuma pesa',
    'Kutoka: Peter C.\n+150,000\n28/12/2026 18:01 - Kupokea',
  ].join('\n');
  expect(readPaymentList(screen)?.payments).toMatchObject([
    { name: 'Chakula Bora Drivers Canteen', amount: '85,000', day: '2026-12-29', isReceived: false },
    { name: 'Mama Neema', amount: '40,000', day: '2026-12-28', isReceived: false },
    { name: 'Kutoka: Peter C.', amount: '150,000', isReceived: true },
  ]);
});

// A day holds until the next one: the transit desk and the SMS charge both get 28 December. A
// payment with no line below it has empty details, not those of its neighbour.
test('a day may head what came and went on it', () => {
  const screen = [
    'Ziwa Commercial Bank',
    'HARBO LOGISTICS dollars 03258792527',
    'Tuesday, 29 December 2026',
    'KOPA RIDGE MINING +4,600.00\nQT-0240',
    'Monday, 28 December 2026',
    'KASUMBALESA TRANSIT DESK -215.00\nbond T 816 DQV',
    'SMS charge -2.00',
    'Amounts in USD 1 4',
  ].join('\n');
  const { payments, ...account } = readPaymentList(screen) ?? {};
  // Unlike `toMatchObject`, `toEqual` allows no further defined field beside the payments.
  expect(account).toEqual({ account: '03258792527', currency: 'USD' });
  expect(payments).toMatchObject([
    { name: 'KOPA RIDGE MINING', amount: '4,600.00', details: 'QT-0240', day: '2026-12-29', isReceived: true },
    { name: 'KASUMBALESA TRANSIT DESK', amount: '215.00', details: 'bond T 816 DQV', day: '2026-12-28' },
    { name: 'SMS charge', amount: '2.00', details: '', day: '2026-12-28', isReceived: false },
  ]);
});

test('a day may stand in front of each payment, and its invoice below it', () => {
  const screen = [
    'Mini statement',
    'HARBO LOGISTICS OPERATIONS\n06619236980 - TZS',
    '29 Dec MTO COPPER TRADERS +2,200,000.00\nHL-0372',
    '29 Dec JENGO CEMENT WORKS +1,350,000.00\nHL-0309',
    '28/12/2026 ATM CARD RENEWAL -15,000.00',
  ].join('\n');
  const { payments, account } = readPaymentList(screen) ?? {};
  expect(account).toBe('06619236980');
  expect(payments).toMatchObject([
    { name: 'MTO COPPER TRADERS', details: 'HL-0372', isReceived: true },
    { name: 'JENGO CEMENT WORKS', amount: '1,350,000.00', details: 'HL-0309', isReceived: true },
    { name: 'ATM CARD RENEWAL', amount: '15,000.00', day: '2026-12-28', details: '', isReceived: false },
  ]);
});

// The first two payments share name, amount and day, so only state and reference tell them apart.
// The day above them must reach each slip, or the second would have no date.
test('where a screen tells of each payment how it went, one that still waits says nothing of the others', () => {
  const screen = [
    '== 29 DES 2026',
    'THOMAS KAPINGA 250,000\n11:04 - Inashughulikiwa\nTH-58826-31190',
    'THOMAS KAPINGA 250,000\n11:02 - Imekamilika\nTH-58826-30877',
    'Pl 28 DES 2026',
    'RASHID KESSY 240,000\n7:30 - Imekamilika\nTH-58820-19374',
  ].join('\n');
  const [waits, ...sent] = slipsOfList(screen).map(parseSlipHintsFromText);
  // The parser drops the hyphens: "TH-58826-31190" becomes "TH5882631190".
  expect(waits).toMatchObject({ isWaiting: true, reference: 'TH5882631190' });
  expect(sent).toMatchObject([
    { amount: 250_000, beneficiary: 'THOMAS KAPINGA', date: '2026-12-29', reference: 'TH5882630877' },
    { amount: 240_000, beneficiary: 'RASHID KESSY', date: '2026-12-28' },
  ]);
});

// The balance of 153,400 at the top must not become a fourth payment, and a space may part the
// sign from its amount.
test('what each payment was may stand before its day', () => {
  const screen = [
    'Salio la KasiPesa\nTSh 153,400\nMiamala ya karibuni',
    'Chakula Bora Canteen\n- 38,000\nLipa bidhaa - 29 Des 13:20',
    'Wakala 440918\n- 200,000\nKutoa pesa - 29 Des 09:41',
    'Elisha Mwakyusa\n+ 500,000\nUmepokea - 28 Des 08:58',
  ].join('\n');
  expect(readPaymentList(screen)?.payments).toMatchObject([
    { name: 'Chakula Bora Canteen', amount: '38,000', day: '2026-12-29', isReceived: false },
    { name: 'Wakala 440918', amount: '200,000', day: '2026-12-29', isReceived: false },
    { name: 'Elisha Mwakyusa', amount: '500,000', day: '2026-12-28', isReceived: true },
  ]);
});
