import { parseBankReconLineFixCommand } from './lineFixes';
import { parsePaymentPaperText } from './paymentPaper';
import {
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconciliationCommand,
  isBankReconDepositsOnlyCommand,
  isBankReconPostCommand,
  isBankReconSyncBalanceCommand,
  isPostAllMissingCommand,
  mentionsAllAccounts,
  resolveBankQueryForRecon,
  resolvePrimaryBankReconCommand,
} from './reconciliationCommands';

test.each([
  ['Bank reconciliation NMB', '', {}, 'NMB'],
  ['Benk CRDB statement', '', {}, 'CRDB'],
  ['bank reconciliation', 'CRDB_May.xlsx', { bankName: 'NMB', currency: 'USD' }, 'NMB USD'],
  ['bank reconciliation', 'CRDB_May.xlsx', {}, undefined],
  ['', 'CRDB_May.xlsx', {}, 'CRDB May'],
  ['', 'account_history.pdf', {}, undefined],
  ['CRDB', '12345.pdf', {}, 'CRDB'],
])('"%s" with %s and %j is about %s', (text, fileName, metadata, bank) => {
  expect(resolveBankQueryForRecon(text, fileName, metadata)).toBe(bank);
});

const TESTS = {
  start: isBankReconciliationCommand,
  charges: isBankReconPostCommand,
  sync: isBankReconSyncBalanceCommand,
  deposits: isBankReconDepositsOnlyCommand,
  lines: isBankReconAutoPostCommand,
  'go on': isBankReconContinueDepositsCommand,
};

test.each([
  ['benk statement kagua', 'start'],
  ['post bank charges', 'charges'],
  ['ndio post charges', 'charges'],
  ['• **Ilinganisha salio**', 'sync lines'],
  ['bank charge tu, linganisha salio', 'sync lines'],
  ['deposits + withdraws', 'sync lines'],
  ['Weka deposits', 'deposits lines'],
  ['weka deposits na withdraws', 'lines'],
  ['endelea', 'go on'],
])('"%s" asks for: %s', (text, asked) => {
  const found = Object.entries(TESTS).flatMap(([name, test]) => (test(text) ? name : []));
  expect(found.join(' ')).toBe(asked);
});

test.each([
  ['Post bank charges\nSafisha duplicate', 'Safisha duplicate'],
  ['Post bank charges\nRuhusa yangu', 'Ruhusa yangu'],
  ['  Ghairi ', 'Ghairi'],
])('of "%s" the strongest command counts', (text, command) => {
  expect(resolvePrimaryBankReconCommand(text)).toBe(command);
});

test.each([
  ['mstari 3 puuza', 'ignored', undefined],
  ['mstari 3 imeingia', 'came_in', undefined],
  ['mstari 3 ilitoka kwa ajenti', 'went_out', undefined],
  ['mstari 3 ni INV-3017', 'invoice_payment', 'INV-3017'],
  ['mstari 3 ni malipo ya invoice INV-3017', 'invoice_payment', 'INV-3017'],
  ['rekebisha mstari 2 kama bank charge', 'bank_charge', undefined],
  ['mstari 2 ni vat sawa', 'vat_ok', undefined],
  ['mstari 4 ni usd advance', 'usd_split', undefined],
  ['mstari 4 ni malipo ya supplier QIM', 'supplier_payment', 'QIM'],
  ['mstari 1 sio muamala, ni hold tu', 'ignored', undefined],
  ['mstari 4 sio bank charge', 'no_charge', undefined],
  ['mstari 4 bima ya T 810 DVD', 'about', 'bima ya T 810 DVD'],
  ['mstari 3 ni order SO-0122 ya gurudumu', 'ignored', 'order-payments'],
  ['mstari 2 na 3 ziondoe', 'ignored', undefined],
  ['mstari 2 ni ya Makambako, si Chalinze', 'about', 'Makambako'],
  ['mstari 2 ni 18,000 lakini maelezo yaandike "kodi ya ofisi"', 'about', 'kodi ya ofisi'],
  ['mstari 4 ni 2600 ya HC-0278 na 800 ya HC-0375', 'pays', '2600 ya HC-0278 na 800 ya HC-0375'],
  ['mstari 4 is for HC-0375 not HC-0278, 2600, and 800 on HC-0278', 'pays', 'for HC-0375, 2600, and 800 on HC-0278'],
  ['mstari 4 ilikuwa tarehe 14 si 15', 'dated', undefined],
  ['mstari 4 was paid on 2 oct not 3, fix', 'dated', undefined],
  ['mstari 4 tarehe yake weka 21 sept, ndo ilivyoingia', 'dated', undefined],
])('"%s" says %s', (text, kind, ref) => {
  expect(parseBankReconLineFixCommand(text)).toMatchObject({ kind, ...(ref && { ref }) });
});

test.each([
  ['ziingize zote', true],
  ['post what is missing', true],
  ['everything looks right, go ahead', true],
  ['hiyo iliyobaki iweke', true],
  ['zote zinazokosa', true],
  ['go ahead with all', true],
  ['hiyo iweke', false],
  ['weka deposits', false],
  ['Weka malipo yaliyotajwa', false],
  ['yote ni sawa', false],
])('"%s" orders all lines: %s', (text, isOrder) => {
  expect(isPostAllMissingCommand(text)).toBe(isOrder);
});

test.each([
  ['yes, all of them', true],
  ['two banks in one workbook, please post both sheets', true],
  ['akaunti zote', true],
  ['ya kwanza', false],
])('"%s" means all accounts of a file: %s', (text, areAll) => {
  expect(mentionsAllAccounts(text)).toBe(areAll);
});

test('the amount may be said with the side', () => {
  expect(parseBankReconLineFixCommand('mstari 3 imetoka 50,000')).toMatchObject({ kind: 'went_out', amount: 50_000 });
  expect(parseBankReconLineFixCommand('mstari 3 imetoka, 1 imeingia')).toMatchObject({ kind: 'went_out' });
});

test('a payment paper shows what was taken beside the payment', () => {
  const paper =
    'Invoice: INV-3017\nDate 05/03/2026 Ref 0150123456789\nAmount paid: TZS 1,000,000\nBank charge: 2,500\nVAT on charge: 450\nTotal debited: TZS 1,002,950';
  expect(parsePaymentPaperText(paper)).toMatchObject({
    ...{ invoiceRef: 'INV-3017', principalAmount: 1_000_000, totalDebited: 1_002_950 },
    costs: [{ label: 'Bank charge' }, { label: 'VAT on charge', amount: 450, kind: 'vat' }],
    warnings: [expect.stringContaining('gharama/fee 2: jumla TZS 2,950')],
  });
});
