import { currentDialog } from '@/platform/dialogs';
import { fileStore } from '@/platform/fileStore';
import { runExport } from '@/resource-list/exports/runExport';
import { closeTestLists, openTestList } from '../../../test/openTestList';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';

import { getLoadedRegistrationSales, reloadRegistrationSales } from './registrationInvoices';
import { salesZipExport } from './registrationNameExports';
import { registrationNameKind } from './registrationNameKind';
import { addSalesZipRegistration, changeSalesZipSelection, loadSalesZipInvoices, salesZipSlice } from './salesZip';

beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(() => {
  closeTestLists();
  while (currentDialog()) answerDialog();
});

const REFUSED: Answer = { status: 422, data: { message: 'Too long a range.' } };

/** Trucks t and u have left Alpha, one after the other, but the server lists their invoices under Beta. */
const INVOICES = [
  { id: 1, invoice_person: 'a', truck_id: 'x', invoice_date: '2026-06-20' },
  { id: 2, invoice_person: 'b', truck_id: 't', invoice_date: '2026-03-31' },
  { id: 3, invoice_person: 'b', truck_id: 't', invoice_date: '2026-04-01' },
  { id: 4, invoice_person: 'b', registration_number: 'T 2 UUU', of: 'u', invoice_date: '2026-05-31' },
];
const RULES = [
  { id: '1', registrationName: 'alpha', truckId: 't', truckPlate: 'T 1 TTT', untilDate: '2026-03-31' },
  { id: '2', registrationName: 'Alpha', truckId: 'u', truckPlate: 'T2UUU', untilDate: '2026-05-31' },
];

function answerDialog(): string {
  const dialog = currentDialog();
  const [choice] = dialog?.choices ?? [];
  if (choice) dialog?.answer(choice);
  return `${dialog?.title}: ${dialog?.message}`;
}

function openNames(answers: Readonly<Record<string, Answer>> = {}) {
  answerRequests(({ url }) => {
    const query = new URL(url, 'http://api.test').searchParams;
    const [name, trucks] = [query.get('registration_id'), query.get('truck_ids')?.split(',') ?? []];
    const data = INVOICES.filter(
      ({ invoice_person, truck_id, of }) => invoice_person === name || trucks.includes(truck_id ?? of ?? ''),
    );
    return answers[name ?? (trucks.length > 0 ? 'trucks' : '')] ?? { data: { data } };
  });
  const list = openTestList({ endpoint: '/registration-names', kinds: [registrationNameKind] });
  for (const label of ['Alpha', 'Beta']) addSalesZipRegistration(list, { id: label.charAt(0).toLowerCase(), label });
  return list;
}

it('gives each invoice of a truck that moved to the name of its day', async () => {
  const list = openNames();
  changeSalesZipSelection(list, { to: '2026-06-30', rules: RULES });
  await loadSalesZipInvoices(list);
  const { choice, loaded } = list.read(salesZipSlice);
  expect(loaded).toEqual({ choice, count: 4 });
  const byTruck = sentRequests.filter(({ url }) => url.includes('truck_ids='));
  expect(byTruck.map(({ url }) => new URL(url, 'http://api.test').searchParams.get('to'))).toEqual(['2026-06-30']);
});

it.each([
  ['a', 'Alpha'],
  ['trucks', 'Alpha'],
  ['b', 'Beta'],
])('names whose invoices could not be read, and makes no ZIP: %s', async (failing, label) => {
  const list = openNames({ [failing]: REFUSED });
  changeSalesZipSelection(list, { rules: RULES });
  await loadSalesZipInvoices(list);
  expect(answerDialog()).toBe(`Load invoices: Couldn't load the invoices.\n\n${label}: Too long a range.`);
  await runExport(list, salesZipExport);
  expect(answerDialog()).toMatch(/^Export sales ZIP: .*tap Load invoices/);
});

it('makes no ZIP either when a read fails only then', async () => {
  const write = jest.spyOn(fileStore, 'write');
  const answers: Record<string, Answer> = {};
  const list = openNames(answers);
  changeSalesZipSelection(list, { rules: RULES });
  await loadSalesZipInvoices(list);
  answers.trucks = REFUSED;
  await runExport(list, salesZipExport);
  expect(answerDialog()).toBe('ZIP export failed: Alpha: Too long a range.');
  expect(write).not.toHaveBeenCalled();
});

it('exports what was loaded for the present choice, one workbook for each name with invoices', async () => {
  const list = openNames({ a: { data: { data: [] } } });
  await loadSalesZipInvoices(list);
  const asked = sentRequests.length;
  await runExport(list, salesZipExport);
  expect(answerDialog()).toMatch(/^Export successful: ZIP downloaded with 1 Excel file\. /);
  expect(sentRequests).toHaveLength(asked);
  // The user may have recorded payments in another module.
  list.focus();
  await runExport(list, salesZipExport);
  answerDialog();
  expect(sentRequests).toHaveLength(asked + 2);
  // Any change of the form requires loading again.
  changeSalesZipSelection(list, { from: '' });
  await runExport(list, salesZipExport);
  expect(answerDialog()).toMatch(/^Export sales ZIP: Set From\/To dates/);
});

it('reads everything anew after a payment', async () => {
  const list = openNames();
  await loadSalesZipInvoices(list);
  expect(getLoadedRegistrationSales(list, 'b')?.invoices.status).toBe('ready');
  await reloadRegistrationSales(list, 'a');
  expect([getLoadedRegistrationSales(list, 'a')?.invoices.status, getLoadedRegistrationSales(list, 'b')]).toEqual([
    'ready',
    undefined,
  ]);
});
