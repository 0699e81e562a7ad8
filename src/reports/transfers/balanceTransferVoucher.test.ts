import { reportCellText } from '@/reports/writers/reportModel';
import { balanceTransferExportFileSlug, balanceTransferVoucherFileSlugFromModel } from './balanceTransferNames';
import { buildBalanceTransferExcelSections, buildBalanceTransferExportSheets } from './balanceTransferSheets';
import {
  buildBalanceTransferVoucherHtml,
  describeBalanceTransferVoucherExportBlocker,
  enrichBalanceTransferRowForVoucher,
  getBalanceTransferVoucherModel,
} from './balanceTransferVoucher';

const UUID = '3f2a9c1e-1111-4222-8333-444455556666';
const LEDGER_ROW = {
  id: 7,
  amount: '1,500,000',
  date: '2026-03-05',
  from_supplier: { name: 'Kilimo Traders' },
  to_supplier: { name: 'Pwani Fuel' },
};
const FROM = { out_transfered_balance: [LEDGER_ROW], in_transfered_balance: [] };

it('takes names that the transfer lacks from the ledgers', () => {
  const transfer = { transfer_id: '7', from_supplier_name: 'Kilimo Ltd', to_supplier_name: UUID, amount: 1_500_000 };
  const model = getBalanceTransferVoucherModel(transfer, null, FROM);
  expect(model).toMatchObject({ fromName: 'Kilimo Ltd', toName: 'Pwani Fuel', amountStr: 'TZS 1,500,000.00' });
  expect(balanceTransferVoucherFileSlugFromModel(model)).toBe('Pwani Fuel 1500000');
});

it.each([
  [{ reference: UUID, bank_reference: 'CR 9', date: '2026-03-05', amount: 150_000 }, 'BT-20260305-150000'],
  [{ reference: ' ', bank_reference: 'CR 9' }, 'CR 9'],
  [{ amount: '' }, 'BT-transfer-amount'],
])('refers to %j as %s', (transfer, reference) => {
  expect(getBalanceTransferVoucherModel(transfer).referenceLabel).toBe(reference);
});

it.each([
  [{ amount: null, date: '2026-03-05' }, /no amount/],
  [{ amount: 0 }, /no date/],
  [{ amount: '1,000', created_at: '2026-03-05T21:30:00Z' }, /from-supplier/],
  [{ amount: 5, date: '2026-03-05', from_supplier_name: 'Kilimo' }, /to-supplier/],
])('makes no voucher of %j', (transfer, reason) => {
  const blocker = describeBalanceTransferVoucherExportBlocker(getBalanceTransferVoucherModel(transfer), '1', '2');
  expect(blocker).toMatch(reason);
});

it('makes a voucher for a side without a supplier', () => {
  const transfer = enrichBalanceTransferRowForVoucher(
    { amount: 5, date: '2026-03-05' },
    { fromName: ' Kilimo ', toName: 'N/A' },
  );
  const model = getBalanceTransferVoucherModel(transfer);
  expect([model.fromName, model.toName]).toEqual(['Kilimo', '—']);
  expect(describeBalanceTransferVoucherExportBlocker(model, '1', '')).toBeNull();
});

it('writes texts and pictures of others safely into the document', () => {
  const html = buildBalanceTransferVoucherHtml({
    description: '<b>"Fuel" & oil</b>',
    image: '/var/mobile/proof.jpg',
    photo: 'https://files.example/a"b.jpg?x=1&y=2',
  });
  expect(html).toContain('&lt;b&gt;&quot;Fuel&quot; &amp; oil&lt;/b&gt;');
  expect(html).toContain('src="https://files.example/ab.jpg?x=1&amp;y=2"');
});

it('shows a transfer with its lines in both ledgers', () => {
  const transfer = { id: '7', to_supplier_name: 'Pwani Fuel', amount: '1,500,000' };
  const to = { out_transfered_balance: [], in_transfered_balance: [{ id: '7', created_at: '2026-03-06' }] };
  const [details, lines] = buildBalanceTransferExcelSections(transfer, FROM, to);
  expect(details?.rows).toContainEqual(['Amount', '1,500,000']);
  expect(lines?.rows.map((row) => row.map(reportCellText))).toEqual([
    ['Leg', 'Date', 'Amount', 'Counterparty'],
    ['OUT (from supplier)', '2026-03-05', 'TZS 1,500,000.00', 'Pwani Fuel'],
    ['IN (to supplier)', '2026-03-06', '—', '—'],
  ]);
  expect(buildBalanceTransferExportSheets(transfer, FROM).map(({ name }) => name)).toEqual([
    'Transfer',
    'Ledger lines',
  ]);
  expect(buildBalanceTransferExportSheets({}, FROM).map(({ name }) => name)).toEqual(['Transfer']);
  expect(balanceTransferExportFileSlug(transfer)).toBe('Pwani Fuel 1500000');
  expect(balanceTransferExportFileSlug({ amount: 0 })).toBe('supplier');
});
