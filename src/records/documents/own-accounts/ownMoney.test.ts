/*
 * Checks which way the money of a paper went, as seen from the company's own accounts. Sample
 * papers are first read into hints, and these are then judged for doubt, for the way itself, or
 * for the accounts on either side. All tests share one list of accounts, and some expect an
 * account by its position there, so its order matters.
 */
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { isWayDoubtful, ownMoneyOn } from './ownMoney';
import { ownSides } from './ownSides';

/**
 * A bank account in the company's name, a till without a number, and a float at another bank. The
 * words "cash" and "float" matter: what comes into such an account is taken as moved, not earned.
 */
const ACCOUNTS = [
  {
    account_name: 'KIPEPEO HAULAGE operations',
    bank_name: 'Benki ya Pwani',
    account_number: '04417700321',
    currency: 'TZS',
  },
  { account_name: 'Petty cash Dar es Salaam', bank_name: 'Cash', currency: 'TZS' },
  { account_name: 'Fuel float', bank_name: 'Lake Trust Bank', account_number: '08190021733', currency: 'TZS' },
];

/**
 * The debited account is the customer's: its end, 7716, fits none of the accounts above.
 */
const FROM_CUSTOMER = `Tembo Mto Mining
TODAY
Good morning, we have paid the Kigali truck, see below 10:52
LAKE TRUST BANK: Acct **7716 has been DEBITED USD 1,500.00 on 30-12-2026 10:41.
Details: KIPEPEO HAULAGE invoice KH-0360. Ref OT90418. Avail Bal USD 22,418.07.`;
const CHEQUE_TO_US = `Tanga Harbour Bank
Cheque no. 000418
Date 05 01 2026
Pay KIPEPEO HAULAGE or order
Tanzania shillings Eight million eight hundred and forty thousand only
8,840,000/=
JENGO CEMENT WORKS`;
/**
 * The number is that of the first account, and the text names an invoice. Where the rules say
 * `in`, such a paper isn't doubted, whatever others suggest.
 */
const PAID_IN = `HATI YA KUWEKA FEDHA | DEPOSIT SLIP
28/12/2026
Namba ya akaunti 04417700321
Jina la akaunti KIPEPEO HAULAGE
Noti 10,000 x 120 1,200,000
JUMLA 1,200,000
Maelezo KH-0378`;
/**
 * Three sums compete: the total of 74,000, the cash handed over, and the change.
 */
const SHOP = `NANENANE HARDWARE
21.12.2026 18:37 Till 2
RATCHET STRAP 4 x 18,500 74,000
TOTAL 74,000
CASH 80,000
CHANGE 6,000`;
const FLOAT_FILLED = `LAKE TRUST BANK WAKALA
KUWEKA FEDHA
28/12/2026 15:20:47
AKAUNTI 08190021733
JINA KIPEPEO HAULAGE
MWEKAJI EMMANUEL NYONI
TZS 600,000.00
STATUS IMEFANIKIWA`;
/**
 * The hidden number fits the float: 0819 at its head and 1733 at its end. A charge and a balance
 * stand beside the amount drawn.
 */
const CASH_DRAWN =
  'Dear Customer, your A/C 0819***1733 has been debited TZS 800,000.00 on\n29/12/2026 09:12. ATM WDL UBUNGO. Charge TZS 1,500.00. Avail. balance TZS 11,800,000.00.\nRef ZB29A1';
/**
 * Names the company but no account number.
 */
const HEARD_OF_MONEY = 'Ndugu KIPEPEO HAULAGE, umepokea TZS 3,900,000 kutoka benki nyingine.';

// The cheque and the shop are each tried both ways, and just one of the two may be in doubt.
test.each([
  ['a customer’s bank has debited him', FROM_CUSTOMER, 'out', true],
  ['a cheque is payable to the company', CHEQUE_TO_US, 'out', true],
  ['a cheque is payable to the company', CHEQUE_TO_US, 'in', false],
  ['cash was paid in for an invoice', PAID_IN, 'in', false],
  ['a shop was paid', SHOP, 'out', false],
  ['a shop was paid', SHOP, 'in', true],
] as const)('where %s, other papers tell which way the money went', (_, text, taken, isDoubtful) => {
  const hints = parseSlipHintsFromText(text);
  expect(isWayDoubtful(hints, ACCOUNTS, [taken])).toBe(isDoubtful);
  // Without accounts there is nothing to compare with, so no way is doubted.
  expect(isWayDoubtful(hints, [], [taken])).toBe(false);
});

test('what one of its own people has paid into a float, or drawn in cash, was only moved, and a message about money for it tells that this came in', () => {
  const wayOf = (text: string) => ownMoneyOn(parseSlipHintsFromText(text), ACCOUNTS);
  expect([FLOAT_FILLED, CASH_DRAWN, HEARD_OF_MONEY].map(wayOf)).toEqual(['moved', 'moved', 'in']);
});

test('the bank and the number below a payee are his, and a holder’s legal form is no part of an account’s name', () => {
  const sent =
    'Benki ya Pwani\nTransfer successful\nTZS 5,000,000.00\nFrom\nKIPEPEO HAULAGE LTD\nTo\nMKUKI ENERGIES\nLake Trust Bank - 04127783016\nDate 28 Dec 2026';
  const hints = parseSlipHintsFromText(sent);
  // The number belongs to the payee, though his bank is also that of the float. Taken as the
  // slip's own, it could point to the wrong account.
  expect(hints.accountNumber).toBeUndefined();
  // `toEqual` ignores undefined fields, so this also holds if `into` is present but undefined.
  expect(ownSides(hints, ACCOUNTS, false)).toEqual({ from: ACCOUNTS[0] });
});

// Both accounts and the sum are the same in each paper. Only the wording tells the direction, and
// the number is the position of the account that got the money.
test.each([
  // Its bank shows what came into an account, or went out of it, below that account.
  ['Lake Trust Bank\nFuel float 08190021733\nMONEY IN\n+3,000,000.00 TZS\nKIPEPEO HAULAGE 04417700321', 2],
  ['CREDIT ADVICE\nAccount 08190021733\nTZS 3,000,000.00\nBy order of KIPEPEO HAULAGE, 04417700321', 2],
  ['DEBIT ADVICE\nAccount 08190021733\nTZS 3,000,000.00\nKIPEPEO HAULAGE 04417700321', 0],
])('of two own accounts, the one got the money that %j says', (text, into) => {
  const hints = parseSlipHintsFromText(`${text}\n30 Dec 2026`);
  expect(ownSides(hints, ACCOUNTS, false).into).toEqual(ACCOUNTS[into]);
});
