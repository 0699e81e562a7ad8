import { suggestWebUploadIntentFromFiles, validateWebUploadIntent } from './fileNames';
import type { UploadedFile, UploadIntent } from './upload';
import { classifyWebFile } from './uploadedFiles';
import { inferWebUploadIntent } from './uploadIntents';

function filesOf(names: string): readonly Pick<UploadedFile, 'name' | 'kind'>[] {
  return names.split(', ').flatMap((name) => (name ? { name, kind: classifyWebFile({ name, type: '' }) } : []));
}

const isCustomer = (name: string) => name === 'KOPEL';

it.each<[string, UploadIntent | null]>([
  ['', null],
  ['a.jpg', 'slip'],
  ['a.jpg, b.PDF, c.png', 'slip'],
  ['IMG_1234.jpg', 'slip'],
  ['form.pdf', 'customer_expense'],
  ['KOPEL.xlsx', 'customer_invoice_statement'],
  ['Jengo.xlsx', 'expense'],
  ['diesel-expenses.xlsx', 'expense'],
  ['AccountTransactionHistory.pdf', 'bank_statement'],
  ['statement(3)x.xlsx', 'bank_statement'],
  ['a.jpg, invoice_list.xlsx', 'customer_invoice_statement'],
])('suggests for %s: %s', (names, intent) => {
  expect(suggestWebUploadIntentFromFiles(filesOf(names), isCustomer)).toBe(intent);
});

it.each<[string, string, UploadIntent | null]>([
  ['Linganisha benk CRDB', 'a.jpg', 'bank_statement'],
  ['ondoa duplicate', 'sheet.xlsx', 'bank_statement'],
  ['', 'account history.pdf', 'bank_statement'],
  ['slip', 'account history.pdf', 'slip'],
  ['personal expenses', 'sheet.xlsx', 'personal_expense'],
  ['revenue', 'a.jpg', 'personal_revenue'],
  ['pakia fomu ya mafuta', 'a.jpg', 'customer_expense'],
  ['statement ya invoice KOPEL', 'a.pdf', 'customer_invoice_statement'],
  ['kagua', 'KOPEL.xlsx', 'customer_invoice_statement'],
  ['invoice', 'a.jpg', 'invoice'],
  ['invoice', 'sheet.xlsx', 'expense'],
  ['gharama ya diesel', 'a.pdf', 'expense'],
  ['kutoka QIM kwenda PUMA', 'a.jpg', 'balance_transfer'],
  ['asante', 'a.jpg', null],
  ['asante', 'sheet.xlsx', 'expense'],
  ['weka invoice hii', 'a.jpg', 'invoice'],
  ['supplier topup', 'a.jpg', 'slip'],
  ['monthly expense LATRA', 'a.jpg', 'slip'],
  ['Kopa Ridge wamelipa invoice QT-0378', 'a.jpg', 'slip'],
  ['monthly expense LATRA', 'sheet.xlsx', 'expense'],
  ['parking ya 103 DQC imelipwa petty cash', 'a.jpg', 'expense'],
  ['Cheque ya Pwani Clearing ya invoice HL-0376 imeshaingia', 'a.jpg', 'slip'],
  ['bi Esther Swai, ya kwake binafsi', 'a.jpg', 'personal_expense'],
])('reads "%s" beside %s as %s', (words, names, intent) => {
  expect(inferWebUploadIntent(words, filesOf(names), isCustomer)).toBe(intent);
});

it.each<[UploadIntent, string, string | null]>([
  ['slip', '', 'Hakuna faili iliyochaguliwa.'],
  ['slip', 'a.jpg, b.pdf', null],
  ['slip', 'a.jpg, b.docx', 'Slip/transfer inahitaji picha au PDF.'],
  ['bank_statement', 'a.jpg', 'Bank statement inahitaji Excel au PDF.'],
  ['bank_statement', 'a.pdf, b.pdf', 'Bank statement: pakia faili moja tu.'],
])('checks %s with %s', (intent, names, complaint) => {
  expect(validateWebUploadIntent(intent, filesOf(names))).toBe(complaint);
});
