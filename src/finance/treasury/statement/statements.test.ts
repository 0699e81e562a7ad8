import { currentDialog } from '@/platform/dialogs';
import { buildBankStatementDisplayRows } from '@/reports/bank/statementDisplayRows';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { printedDocuments } from '../../../../test/platform/htmlPrinter';
import { answerAddresses, answerRequests, sentRequests } from '../../../../test/platform/httpTransport';

import { exportBankStatementPdf } from './bankStatementExports';
import { getBankStatement, loadBankAccountStatement } from './bankStatements';
import { saveStatementLineEdit, startStatementLineEdit, statementLineForms } from './statementCorrections';
import { expenseRepairMessage, importResultMessage, readImportLines } from './statementImport';

const ACCOUNT = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

it('shows the lines of the days that were asked for last, whichever come last', async () => {
  answerRequests(async ({ url }) => {
    const isAll = !url.includes('from=');
    await new Promise((resolve) => setTimeout(resolve, isAll ? 5000 : 10));
    return { data: { data: { rows: [{ id: isAll ? 'all' : 'march' }] } } };
  });
  const list = openTestList({ endpoint: '/bank-accounts' });
  const [late, wanted] = [
    loadBankAccountStatement(list, ACCOUNT),
    loadBankAccountStatement(list, ACCOUNT, { from: '2026-03-01', to: '' }),
  ];
  await jest.advanceTimersByTimeAsync(20_000);
  expect([await late, (await wanted)?.map(({ id }) => id)]).toEqual([null, ['march']]);
  expect(getBankStatement(list, ACCOUNT).lines.value?.map(({ id }) => id)).toEqual(['march']);
});

it.each([
  ['TZS', { data: { data: [{ id: 'p1', amount_paid: '1000.50', payment_date: '2026-03-04' }] } }, '1,001'],
  ['TZS', { data: { data: [{ id: 'p1', amount_paid: 2_650_000, amount_paid_usd: 1000 }] } }, ''],
  ['TZS', { status: 500 }, ''],
  ['USD', { data: { data: [{ id: 'p1', amount_paid: 1000 }] } }, ''],
])('corrects a payment in %s by its own record, without the VAT of its line', async (currency, answer, amount) => {
  answerAddresses({ '/transactions/invoices/i1': answer }, { data: { data: [] } });
  const list = openTestList({ endpoint: '/bank-accounts' });
  const record = {
    category: 'invoice_payment',
    reference: 'p1',
    invoice_id: 'i1',
    amount: 1180.59,
    date: '2026-03-05',
  };
  const [line] = buildBankStatementDisplayRows([record], currency);
  if (line) void startStatementLineEdit(list, ACCOUNT, line, currency);
  await jest.advanceTimersByTimeAsync(20_000);
  const { isOpen, draft } = statementLineForms.getForm(list, ACCOUNT).state;
  const dialog = currentDialog();
  dialog?.answer({ label: 'OK', value: undefined });
  expect([isOpen, draft.amount, dialog?.title]).toEqual(amount ? [true, amount, undefined] : [false, '', 'Edit']);
});

it('sends a payment with the day that a colleague has given it meanwhile', async () => {
  let payment = { id: 'p1', amount_paid: 1000, payment_date: '2026-03-04' };
  answerRequests(({ method }) => ({ data: { data: method === 'GET' ? [payment] : {} } }));
  const list = openTestList({ endpoint: '/bank-accounts' });
  const record = { category: 'invoice_payment', reference: 'p1', invoice_id: 'i1', amount: 1000, date: '2026-03-04' };
  const [line] = buildBankStatementDisplayRows([record], 'TZS');
  if (!line?.mutate) throw new Error('The line has no buttons.');
  await Promise.all([startStatementLineEdit(list, ACCOUNT, line, 'TZS'), jest.advanceTimersByTimeAsync(20_000)]);
  payment = { ...payment, payment_date: '2026-03-06' };
  statementLineForms.getForm(list, ACCOUNT).updateDraft({ amount: '900' });
  saveStatementLineEdit(list, ACCOUNT, line.mutate);
  await jest.advanceTimersByTimeAsync(60_000);
  currentDialog()?.answer({ label: 'OK', value: undefined });
  const sent = sentRequests.find(({ method }) => method === 'POST');
  expect(sent?.body).toEqual({ transaction_id: 'p1', amount_paid: 900, payment_date: '2026-03-06' });
});

it('shows a corrected line also when the accounts themselves cannot be loaded again', async () => {
  let amount = 75;
  answerRequests(({ method, url }) => {
    if (method === 'PUT') amount = 90;
    if (url.endsWith('/bank-accounts')) return { status: 500 };
    return { data: { data: { rows: [{ id: 'l1', reference: 'd1', category: 'deposit', amount }] } } };
  });
  const list = openTestList({ endpoint: '/bank-accounts' });
  void loadBankAccountStatement(list, ACCOUNT);
  await jest.advanceTimersByTimeAsync(60_000);
  const [line] = buildBankStatementDisplayRows(getBankStatement(list, ACCOUNT).lines.value ?? [], 'TZS');
  if (!line?.mutate) throw new Error('The line has no buttons.');
  void startStatementLineEdit(list, ACCOUNT, line, 'TZS');
  statementLineForms.getForm(list, ACCOUNT).updateDraft({ amount: '90', date: '2026-03-05' });
  saveStatementLineEdit(list, ACCOUNT, line.mutate);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(getBankStatement(list, ACCOUNT).lines.value).toEqual([expect.objectContaining({ amount: 90 })]);
});

it('prints what a payment was for, with the amount that the account has', async () => {
  const line = { date: '2026-03-01', direction: 'credit', category: 'invoice_payment', reference: 'p1', amount: 50 };
  const invoice = { invoice_type: 'tzs', invoice_number: 'HL-0007', registration_number: 'T 123 ABC' };
  const payment = { id: 'p1', account_id: ACCOUNT, amount_paid: 50, include_vat_on_bank_deposit: true, invoice };
  answerRequests(({ url }) => ({
    data: {
      data: url.includes('/statement') ? { rows: [line], opening_balance: 100, closing_balance: 150 } : [payment],
    },
  }));
  void exportBankStatementPdf(openTestList({ endpoint: '/bank-accounts' }), { id: ACCOUNT });
  await jest.advanceTimersByTimeAsync(60_000);
  const cells = [...(printedDocuments[0]?.html ?? '').matchAll(/<td[^>]*>([^<]*)/g)].map(([, text]) => text);
  expect(cells).toEqual(expect.arrayContaining(['Invoice payment', 'TZS 50.00', 'TZS 150.00', 'HL-0007', 'T 123 ABC']));
  expect(cells).not.toContain('TZS 59.00');
});

it('reads the lines of a bank statement, and says what became of them', () => {
  expect(readImportLines('2025-02-01, 500 ,credit,TRX9,Fee, bank\n\n2025-02-02\n2025-02-03,')).toEqual([
    { date: '2025-02-01', amount: 500, direction: 'credit', reference: 'TRX9', description: 'Fee' },
    { date: '2025-02-02', amount: null },
    { date: '2025-02-03', amount: 0 },
  ]);
  const counted = 'Matched 1, unmatched 0, duplicate 3. No accounting payment was created.';
  expect(importResultMessage({ matched: [{}], duplicates: 3, storage: 'unavailable' }, true)).toBe(
    `${counted} Saved fingerprints cannot be checked because import storage is unavailable.`,
  );
  expect(importResultMessage({ matched: [{}], duplicates: 3, storage: 'saved', saved: false }, false)).toBe(
    `${counted} Saved. Duplicate lines: 3.`,
  );
  expect(expenseRepairMessage({ audit: { stored: true } })).not.toMatch(/Audit/);
  expect(expenseRepairMessage({ posted: 2, audit_stored: false, audit: { stored: true } })).toMatch(
    /^Posted 2\..*Audit/,
  );
});
