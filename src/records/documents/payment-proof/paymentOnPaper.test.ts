/*
 * Runs whole papers through `paymentOnPaper`: a debt gives an empty object, a part or doubtful
 * payment `mayBePaid`, a full one `isPaid` with its source.
 */
import { paymentOnPaper } from './paymentOnPaper';

/**
 * Tells of no payment itself, so the line put below it decides each case.
 */
const BILL = `KIBAHA TYRE CENTRE
Morogoro Road, Kibaha
TIN 104-558-316 VRN 10-027741-V
TAX INVOICE KTC-10520
Date 28/12/2026
Bill to HARBO CARRIERS
Vehicle T 160 DXJ
Tyre 12.00R20 2 655,000 1,310,000
Total 1,310,000`;

// In the third row "29 DEC" has no thousands, so `PARTS_COVERED` takes the balance as unreadable,
// across the one line between.
test.each([
  ['Balance due 1,310,000\nPay within 30 days', {}],
  // Written by hand: what was paid isn't all of it, or nobody can tell.
  ['Advance 500,000 cash', { mayBePaid: true }],
  ['Advance paid IRINGA\n GARAGE\nBalance 29 DEC', { mayBePaid: true }],
  ['nimelipwa cash 28/12 Juma', { paidFrom: 'cash', isPaid: true }],
])('a bill is a debt only as long as nothing on it tells of a payment: %j', (end, payment) => {
  expect(paymentOnPaper(`${BILL}\n${end}`)).toEqual(payment);
});

test('an advance below the total is a part of it, in whatever units somebody has written it', () => {
  const card =
    'IRINGA ROADSIDE GARAGE\nJOB CARD\nT 379 DMG\n29/12/2026\n- hose ya turbo + fundi\n200,000\n- welding 180,000';
  // `ADVANCE_BELOW` reaches the sum on the line after "Jumla"; 200 is compared unscaled with
  // 380,000.
  expect(paymentOnPaper(`${card}\nJumla\n380,000/=\nAdv 200 Msigwa`)).toEqual({ mayBePaid: true });
});
