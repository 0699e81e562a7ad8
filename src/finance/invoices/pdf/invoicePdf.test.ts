import { currentDialog } from '@/platform/dialogs';
import { buildInvoiceRegistrationDetailLookup } from '@/records/invoices/registrationDetails';

import { printedDocuments, setHtmlPrinter } from '../../../../test/platform/htmlPrinter';
import { type Answer, answerAddresses } from '../../../../test/platform/httpTransport';
import { exportInvoicePdf } from './exportInvoicePdf';
import { matchBankAccountsForRegistrationName, pickInvoicePdfBankAccount } from './invoicePdfBank';
import { buildProfessionalInvoiceHtml } from './invoicePdfHtml';
import { buildProfessionalInvoiceModel, professionalInvoiceFileBase } from './invoicePdfModel';

const VAT = { includeVat18: true };

it.each([
  // Line amount and total, each with the other currency below it, then the VAT.
  ['shillings with VAT', { total_amount: '1,000,000' }, VAT, ['1,180,000', '', 'TZS 1,180,000', ''], 180_000],
  [
    'dollars and their shillings, both with VAT',
    { invoice_type: 'USD', total_amount: 6_500_000, total_amount_usd: 2500 },
    VAT,
    ['2,950', 'TZS 7,670,000', 'USD 2,950', 'TZS 7,670,000'],
    1_170_000,
  ],
  [
    'dollars with their cents',
    { invoice_type: 'usd', total_amount: 3_251_040, total_amount_usd: 1250.4 },
    {},
    ['1,250.40', 'TZS 3,251,040', 'USD 1,250.40', 'TZS 3,251,040'],
    undefined,
  ],
  [
    'shillings that stand in both columns',
    { total_amount: 500, total_amount_usd: 500 },
    {},
    ['500', '', 'TZS 500', ''],
    undefined,
  ],
  [
    'dollars without a type',
    { total_amount: 2600, total_amount_usd: 1 },
    {},
    ['1', 'TZS 2,600', 'USD 1', 'TZS 2,600'],
    undefined,
  ],
  [
    'shillings that have dollars too',
    { invoice_type: 'tzs', total_amount: 2600, total_amount_usd: 1 },
    {},
    ['2,600', 'USD 1', 'TZS 2,600', 'USD 1'],
    undefined,
  ],
  ['what is unpaid, without a total', { unpaid_amount: 700 }, {}, ['700', '', 'TZS 700', ''], undefined],
  ['nothing', { total_amount: 'null' }, VAT, ['—', '', '—', ''], undefined],
])('prints %s', (_case, invoice, options, texts, vat) => {
  const model = buildProfessionalInvoiceModel({ ...invoice }, options);
  const { lineAmountPrimary, lineAmountSecondary, totalPrimary, totalSecondary } = model;
  expect([lineAmountPrimary, lineAmountSecondary, totalPrimary, totalSecondary]).toEqual(texts);
  expect(model.vat?.amount).toBe(vat);
});

it('prints the company behind the id, and no word of a record as it stands', () => {
  const id = 'c3616679-dfdd-5e86-a0ab-e2c4c923369b';
  const person = { id, name: 'Qim', company: 'Qim Ltd', phone_number: '["0700","0711"]', address: 'Dar' };
  const model = buildProfessionalInvoiceModel(
    {
      invoice_number: 'INV 12/2024',
      invoice_person: id,
      customer: [{ name: 'Acme (T) Ltd', address: '<b>' }],
      truck_reg_number: 'T 100 ABC',
      trailer: { registration_number: 'T 200 ABC' },
      description: 'NULL',
      route: { initial_location: 'Dar es Salaam' },
    },
    { registrationDetailLookup: buildInvoiceRegistrationDetailLookup([person]) },
  );
  expect(model).toMatchObject({
    fromName: 'Qim',
    fromPhone: '0700 / 0711',
    customerName: 'Acme (T) Ltd',
    truckDisplay: 'T 100 ABC / T 200 ABC',
    particulars: 'Being transport charge of goods from Dar es Salaam to —',
  });
  expect(professionalInvoiceFileBase(model)).toBe('INV_122024_T100ABC_Acme_T_Ltd');
  expect(buildProfessionalInvoiceHtml(model)).toContain('&lt;b&gt;');
});

it('asks for the bank account only when the currency leaves more than one', async () => {
  const account = (bank_name: string, currency: string, more = {}) => ({
    bank_name,
    account_name: 'QIM Transport collections',
    account_number: bank_name,
    currency,
    ...more,
  });
  const matches = matchBankAccountsForRegistrationName('', ' Qim transport', [
    account('B', 'TZS'),
    account('A', 'USD'),
    account('B', 'TZS'),
    account('C', 'TZS', { status: 'inactive' }),
    account('D', 'TZS', { account_name: 'Fuel float' }),
  ]);
  expect(matches.map(({ bankName }) => bankName)).toEqual(['A', 'B']);
  expect(await pickInvoicePdfBankAccount(matches, 'tzs')).toBe(matches[1]);
  const picked = pickInvoicePdfBankAccount([...matches, ...matches], 'tzs');
  const dialog = currentDialog();
  expect(dialog?.choices.map(({ label }) => label)).toEqual([
    'A — A · USD',
    'B — B · TZS',
    'A — A · USD',
    'B — B · TZS',
    'No bank details',
    'Cancel',
  ]);
  if (dialog?.choices[0]) dialog.answer(dialog.choices[0]);
  expect(await picked).toBe(matches[0]);
});

it.each<[string, Answer, number, string | undefined]>([
  [
    'prints none while the accounts fail',
    { status: 422 },
    0,
    "No PDF was made, because we couldn't load the company's bank accounts.",
  ],
  ['tells who may not read the accounts', { status: 403 }, 1, "doesn't contain the company's bank accounts."],
  ['prints that of a company without accounts', { data: { data: [] } }, 1, undefined],
])('%s', async (_case, accounts, prints, told) => {
  setHtmlPrinter();
  answerAddresses({ '/bank-accounts': accounts, '/registration-names': { data: { data: [] } } });
  const refusal = await exportInvoicePdf('t', {}, { invoiceId: '7' }).catch(({ message }: Error) => message);
  const dialog = currentDialog();
  dialog?.choices.forEach(dialog.answer);
  expect(refusal ?? dialog?.message).toEqual(told && expect.stringContaining(told));
  expect(printedDocuments).toHaveLength(prints);
});
