import { fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { RequestsApprovalsPanel } from '@/finance/approvals/RequestsApprovalsPanel';
import { LongDueOrdersScreen } from '@/finance/long-due-orders/LongDueOrdersScreen';
import { HrMonthlyExpensePanel } from '@/hr/bills/HrMonthlyExpensePanel';
import { PersonalRentPayPanel } from '@/hr/bills/PersonalRentPayPanel';

import { owedOnBill } from '../../review-service/records/hrBills';
import type { Records } from '../../review-service/records/records';
import { createSide } from '../../review-service/side';
import { answerDialog, openScreen, press, readMessages, type, WithToken } from '../../test/openScreen';
import { RecordListScreen } from './RecordListScreen';

beforeAll(() => jest.useFakeTimers());

function readText(text: RegExp): string {
  return String(screen.getByText(text).props.children);
}

interface Row {
  readonly id: string;
  readonly text: string;
  readonly unpaid: number;
}

interface Payment {
  readonly what: string;
  readonly screen: ReactElement;
  readonly search: readonly [field: RegExp, text: string];
  /** Buttons to press so that all visible rows are selected. */
  readonly select: readonly string[];
  rows(records: Records): readonly Row[];
  /** Pays the selected rows. Returns the last text with the total that the user sees before confirming. */
  pay(): Promise<string>;
  /** A text that appears again once nothing is selected. */
  readonly nothingSelected: string | RegExp;
}

it.each<Payment>([
  {
    what: 'orders that are long due',
    screen: <LongDueOrdersScreen />,
    search: [/^Registration name/, 'QIM'],
    select: ['Select all shown'],
    rows: ({ stockOrders }) =>
      stockOrders.map((order) => ({ id: order.id, text: order.registration_name, unpaid: order.unpaid_amount })),
    async pay() {
      await press(/^Pay selected orders \(/);
      return answerDialog('Pay orders', 'Pay');
    },
    nothingSelected: 'Pay selected orders',
  },
  {
    what: 'personal expenses of the payroll',
    screen: <WithToken draw={(token) => <PersonalRentPayPanel token={token} onMessage={() => {}} />} />,
    search: [/^Search name/, 'School'],
    select: ['Select all eligible'],
    rows: ({ hr }) =>
      hr.bills.bills
        .filter(({ kind }) => kind === 'personal_expense')
        .map((bill) => ({ id: bill.id, text: bill.classification, unpaid: owedOnBill(bill) })),
    async pay() {
      await type(/^Bank account/, 'operations');
      await press(/operations/);
      await type(/^Reference/, 'R7');
      const told = readText(/^Selected \d+\. Total TZS/);
      await press('Review payment');
      await press('Confirm payment');
      return told;
    },
    nothingSelected: /Selected 0 · TZS 0\./,
  },
  {
    what: 'invoices',
    screen: <RecordListScreen title="Invoices" endpoint="/invoices" />,
    search: [/^Search invoice/, 'Baobab'],
    select: ['Filters and exports', 'Select all unpaid'],
    rows: ({ invoices }) =>
      invoices.map((invoice) => ({ id: invoice.id, text: invoice.customer_name, unpaid: invoice.unpaid_amount })),
    async pay() {
      await press(/^Pay selected \(/);
      await type(/^Bank account/, 'operations');
      await press(/operations/);
      const told = readText(/^Draft total TZS/);
      await press('Pay selected');
      return told;
    },
    nothingSelected: 'Pay selected (0)',
  },
])(
  '$what: only what the search found is paid, in the sum that was told, and nothing stays selected',
  async (payment) => {
    const live = createSide('live');
    live.records.invoices.splice(12);
    for (const supplier of live.records.suppliers) supplier.available_amount = 1e12;
    const before = payment.rows(live.records);
    const found = before.filter(({ text, unpaid }) => text.includes(payment.search[1]) && unpaid > 0);
    expect(found.length).toBeGreaterThan(1);

    await openScreen(payment.screen, 'Accountant', live);
    await type(...payment.search);
    for (const name of payment.select) await press(name);
    // What a search hides isn't paid.
    await type(payment.search[0], 'nowhere');
    screen.getByText(payment.nothingSelected);
    // Shows all rows again. Only those found before are selected.
    await type(payment.search[0], '');
    const told = await payment.pay();
    await readMessages();
    expect(told).toContain(formatMoneyWhole(found.reduce((sum, { unpaid }) => sum + unpaid, 0)));
    const after = new Map(payment.rows(live.records).map(({ id, unpaid }) => [id, unpaid]));
    expect(before.filter(({ id, unpaid }) => after.get(id) !== unpaid)).toEqual(found);
    await type(payment.search[0], '');
    screen.getByText(payment.nothingSelected);
  },
);

it('tells the total of all monthly bills that are ticked, and pays just these', async () => {
  const live = createSide('live');
  const { bills } = live.records.hr.bills;
  // The panel opens with the last complete month.
  const [, month] = [
    ...new Set(bills.filter(({ kind }) => kind === 'monthly_expense').map(({ date }) => date)),
  ].reverse();
  const ticked = bills.filter(({ name, date }) => name.startsWith('RENT') && date === month);
  const owed = ticked.reduce((sum, bill) => sum + owedOnBill(bill), 0);
  const unpaid = bills.filter((bill) => owedOnBill(bill) > 0);
  const panel = (token: string) => <HrMonthlyExpensePanel token={token} canPay onMessage={() => {}} />;
  await openScreen(<WithToken draw={panel} />, 'Accountant', live);
  for (const { name } of ticked) fireEvent.press(screen.getByRole('checkbox', { name: `Not selected · ${name}` }));
  screen.getByText(`Selected ${ticked.length} · ${formatMoneyWhole(owed)}.`, { exact: false });
  await type(/^Bank account/, 'operations');
  await press(/operations/);
  await type(/^Reference/, 'R7');
  await press('Review payment');
  screen.getByText(`Ready ${formatMoneyWhole(owed)} from`, { exact: false });
  await press('Confirm payment');
  expect(unpaid.filter((bill) => owedOnBill(bill) <= 0)).toEqual(ticked);
});

const START = { onOpenModule() {}, focusId: '', initialCategory: '', initialWork: '', opening: '' };

it('approves only the selected requests that the search shows, and tells how many failed', async () => {
  const live = createSide('live');
  const waiting = live.records.paymentRequests.filter(
    ({ type, is_approved }) => type === 'mileage_overstay' && !is_approved,
  );
  const [request, ...others] = waiting.filter(({ payee }) => payee.includes('Juma'));
  await openScreen(<WithToken draw={(token) => <RequestsApprovalsPanel {...START} token={token} />} />, 'Admin', live);
  await press(/^Mileage/);
  await press('Select all awaiting approval');
  await type(/^Filter by requester/, 'Juma');
  await press('Review selected requests');
  // A colleague has already rejected one of these requests.
  Object.assign(request ?? {}, { stopped: 'rejected' });
  await press('Approve selected requests');
  screen.getByText(`Approved ${others.length} · failed 1 · skipped 0.`, { exact: false });
  expect(waiting.filter(({ is_approved }) => is_approved)).toEqual(others);
});
