/*
 * Checks which values the record of the last transfer takes from the books and which from the
 * draft, and which messages after a transfer count as a request for its file.
 */
import { emptyAssistantSession } from '../../turn/session';
import { createTurn } from '../../turn/turn';
import {
  balanceTransferExportFormatFromText,
  buildLastBalanceTransferRecord,
  formatBalanceTransferSuccessMessage,
} from './lastBalanceTransfer';
import { handleLastBalanceTransferExport } from './lastTransferExport';

const draft = {
  fromSupplierId: 'a',
  fromSupplierLabel: 'QIM',
  toSupplierId: 'b',
  toSupplierLabel: 'PUMA',
  amount: 700_000,
  date: '2026-03-06',
  awaitingConfirmation: true,
};

test('the record holds the amount and the day of the books, and else what was confirmed', () => {
  const id = '3f2a9c1e-1111-4222-8333-444455556666';
  // The row differs from the draft in amount and day, so the test shows which of them wins. It
  // names no suppliers, so their labels must come from the draft.
  const held = buildLastBalanceTransferRecord({ id, amount: '500000.00', date: '2026-03-05T00:00:00Z' }, draft);
  expect(held).toMatchObject({
    amount: 500_000,
    date: '2026-03-05',
    fromLabel: 'QIM',
    voucherRow: { id, amount: 500_000 },
  });
  // The id is shortened to its first eight and last four characters.
  expect(formatBalanceTransferSuccessMessage(held)).toContain('\nTransfer ID: 3f2a9c1e…6666\n');
  // An empty array has none of the expected fields, so every value falls back to the draft and the
  // message has no line for the id.
  const silent = buildLastBalanceTransferRecord([], draft);
  expect(silent).toMatchObject({ amount: 700_000, date: '2026-03-06' });
  expect(formatBalanceTransferSuccessMessage(silent)).not.toContain('Transfer ID');
});

test.each([
  ['Export Excel', 'excel'],
  ['export pdf kamili', 'detail_pdf'],
  ['picha', 'voucher_pdf'],
  ['share', 'voucher_pdf'],
  ['Export voucher PDF', 'voucher_pdf'],
  ['Export trucks PDF', null],
  ['toa kutoka supplier', null],
  ['kuna invoice ngapi?', null],
])('after a transfer, "%s" asks for its %s', async (words, format) => {
  const session = { ...emptyAssistantSession(), lastBalanceTransfer: buildLastBalanceTransferRecord(null, draft) };
  // Without a token the handler answers with a request to sign in and exports nothing. A result
  // other than null therefore shows only that the words were understood as a request.
  const turn = createTurn(words, session, { token: null, role: 'Admin', showAllModules: false });
  const isMeant = (await handleLastBalanceTransferExport(turn)) !== null;
  expect(isMeant ? balanceTransferExportFormatFromText(words) : null).toBe(format);
});
