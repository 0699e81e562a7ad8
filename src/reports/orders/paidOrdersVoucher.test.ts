/*
 * Checks which payment a voucher line shows, and what the finished voucher says about several
 * lines together.
 */
import { buildPaidOrdersVoucher, paidOrderVoucherLine } from './paidOrdersVoucher';

const ORDER = {
  order_number: 'SO-1',
  order_date: '2026-02-01',
  order_person_name: 'R',
  supplier_name: 'X',
  paid_amount: '2500.00',
  order_payments: [{ payment_date: '2026-03-09', amount_paid: 1500 }],
};

it('shows the payment that the voucher is for, else the latest', () => {
  const first = { payment_date: '2026-02-20', amount_paid: '1,000' };
  expect(paidOrderVoucherLine(ORDER, '', first)).toMatchObject({ paymentDate: '2026-02-20', amount: 1000 });
  expect(paidOrderVoucherLine(ORDER)).toMatchObject({ paymentDate: '2026-03-09', amount: 1500 });
});

it('adds up its orders, and says which days nobody can tell', () => {
  // The second order has no payments, so its amount comes from paid_amount: 1500 + 2500 = 4000.
  // Its blank supplier is ignored, which leaves X as the only one.
  const lines = [ORDER, { ...ORDER, order_payments: [], supplier_name: '' }].flatMap(
    (order) => paidOrderVoucherLine(order) ?? [],
  );
  const { title, fileBase, sections } = buildPaidOrdersVoucher(lines);
  expect([title, fileBase]).toEqual(['Payment voucher — R', 'R TZS 4000']);
  // Skips the header, the voucher date, which changes with the day of the run, and the
  // registration name.
  expect(sections[0]?.rows.slice(3)).toEqual([
    ['Orders paid', 2],
    ['Total paid', 'TZS 4,000'],
    ['Supplier', 'X'],
    ['Review', '1 payment date could not be verified. Payment date unavailable. Amounts were not changed.'],
  ]);
});
