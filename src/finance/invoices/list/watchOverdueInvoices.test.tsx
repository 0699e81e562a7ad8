import { currentDialog } from '@/platform/dialogs';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { sendingSlice } from '@/resource-list/forms/sendForm';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { setFieldFocused } from '../../../../test/platform/keyboard';
import { watchOverdueInvoices } from './watchOverdueInvoices';

beforeAll(() => jest.useFakeTimers({ now: new Date('2026-03-31T12:00:00Z') }));
afterEach(closeTestLists);

const invoice = (number: number, invoice_date: string, status = 'unpaid') => ({
  id: number,
  invoice_number: number,
  invoice_date,
  status,
});
const INVOICES = [
  invoice(1, '2026-02-10'),
  invoice(2, '2026-02-01'),
  invoice(3, '2026-01-01', 'paid'),
  invoice(4, '2026-03-30'),
  ...[5, 6, 7, 8].map((number) => invoice(number, '2026-02-20')),
];

it('reminds once of the oldest unpaid invoices, and never while somebody works or looks elsewhere', async () => {
  answerRequests(() => ({ data: { data: INVOICES, has_more: true } }));
  const kind: RecordKind = { start: watchOverdueInvoices };
  const open = () => openTestList({ endpoint: '/invoices', kinds: [kind] });
  const settle = () => jest.advanceTimersByTimeAsync(3000);

  const list = open();
  await settle();
  // Only a part of the invoices has loaded.
  expect(currentDialog()).toBeNull();
  answerRequests(() => ({ data: { data: INVOICES } }));
  void list.reload();
  list.write(sendingSlice, { isSending: true });
  await settle();
  list.write(sendingSlice, { isSending: false });
  await jest.advanceTimersByTimeAsync(800);
  list.change({ isModuleTabActive: false });
  await settle();
  expect(currentDialog()).toBeNull();

  list.change({ isModuleTabActive: true });
  setFieldFocused(true);
  await settle();
  expect(currentDialog()).toBeNull();
  setFieldFocused(false);
  await settle();
  const dialog = currentDialog();
  expect(dialog?.message?.split('\n')).toEqual([
    'Unpaid invoices older than 30 days:',
    '2 (58 days)',
    '1 (49 days)',
    expect.stringMatching(/^\d \(39 days\)$/),
    expect.stringMatching(/^\d \(39 days\)$/),
    expect.stringMatching(/^\d \(39 days\)$/),
    '+1 more invoice(s).',
  ]);

  dialog?.answer({ label: 'OK', value: null });
  open();
  await settle();
  expect(currentDialog()).toBeNull();
});
