import { businessDay } from '@/core/time/businessTime';

import { startTalk } from '../../../test/talk';
import { tzs } from './reading/answerTexts';

beforeEach(() => {
  jest.useFakeTimers();
});

function sum<Row>(rows: readonly Row[], amountOf: (row: Row) => number): string {
  return tzs(rows.reduce((total, row) => total + amountOf(row), 0));
}

test('an accountant reads the figures that the books hold, and those of a cost that was just booked', async () => {
  const talk = startTalk('Accountant');
  const { invoices, stockOrders, routes, expenses, customers } = talk.side.records;
  const open = routes.filter(({ status }) => status === 'open');
  const owed = invoices.filter((invoice) => invoice.unpaid_amount > 0 || invoice.unpaid_amount_usd > 0);
  const inShillings = ({ invoice_type, unpaid_amount }: (typeof owed)[number]) =>
    invoice_type === 'tzs' ? unpaid_amount : 0;
  const orders = stockOrders.filter(({ payment_status }) => payment_status !== 'paid');
  const said = async (words: string) => (await talk.says(words)).message;

  expect(await said('Who owes us?')).toContain(
    // Dollar invoices also state their worth in shillings, which must not be counted again.
    `Tunaowadai (invoice hazijalipwa ${owed.length}): ${sum(owed, inShillings)} + USD`,
  );
  expect(await said('Order hazijalipwa')).toContain(
    `${orders.length} orders · ${sum(orders, ({ unpaid_amount }) => unpaid_amount)}`,
  );
  expect(await said('Nipe summary ya leo')).toContain(`Safari wazi: ${open.length}\n`);

  const [, { customer_name: name = '' } = {}] = customers;
  const own = open.filter(({ customer_name }) => customer_name === name).length;
  expect(await said(`Hali ya mteja ${name}`)).toMatch(new RegExp(`^Mteja ${name}[^]*Mizigo inayoendelea: ${own}\n`));

  const [example] = expenses;
  if (!example) throw new Error('No expenses.');
  expenses.push({ ...example, id: 'new', expense_date: businessDay(), total_amount: 70_000, paid_amount: 20_000 });
  expect(await said('Tumetumia kiasi gani leo?')).toContain('• Imelipwa: TZS 20,000 · bado: TZS 50,000');
});

test.each([
  ['/trucks/documents', 'Nipe hali ya', 'hati za lori', /Hati:|hakuna hati/i],
  ['/reports/expenses', 'Nipe hali ya', 'expenses', /gharama|TZS 0/i],
  ['/tracking/vehicles/live', 'Nipe hali ya', 'GPS live', /halionekani/],
  ['/reports/expenses', 'Angalia safari', 'expenses', /umesahau|Hakuna|gharama/],
  ['/revenues/invoice-payments', 'Nipe summary ya leo', 'malipo ya invoice', /duplicate/],
])('while %s fails, "%s" names it and makes nothing of it', async (path, words, name, wrong) => {
  const talk = startTalk('CEO');
  talk.faults.add({ path, fault: { kind: 'status', status: 500 } });
  const { message } = await talk.says(
    words.endsWith('ya') ? `${words} ${talk.side.records.routes[0]?.truck_registration_number}` : words,
  );
  expect(message).toContain(`Sikuweza kusoma: ${name}.`);
  expect(message).not.toMatch(wrong);
});

test('whoever has no business with money is refused, and the trail says so', async () => {
  const talk = startTalk('Viewer');
  expect((await talk.says('Nani tunamdai?')).message).toBe('Taarifa za fedha zinapatikana kwa Admin / Ops tu.');
  expect(talk.session().auditTrail.at(-1)).toMatchObject({ actionKind: 'ceo_owed_to_us', outcome: 'denied' });
});

test.each([
  ['Rekodi malipo ya mteja KOPEL invoice INV-7 500000', 'invoice payment'],
  ['unpaid invoices pdf', 'request'],
  ['Nipe ushauri', 'request'],
  ['Nipe ushauri wa leo', 'operations'],
  ['hati ya T123 ABC', 'request'],
])('"%s" is answered by %s', async (words, stage) => {
  expect((await startTalk('CEO').says(words)).answeredBy).toBe(stage);
});

test('papers are found however the blanks of a plate are set', async () => {
  const talk = startTalk('CEO');
  const [paper] = talk.side.records.truckDocuments;
  const plate = paper?.truck_registration_number ?? '';
  const { message } = await talk.says(`hati ya ${plate.replaceAll(' ', '')}`);
  expect(message).toContain(`• ${plate} · ${paper?.document_type_name}`);
});

test('after one truck, "na …?" asks for another, and a question about all of them for none', async () => {
  const talk = startTalk('CEO');
  const [one, other] = new Set(talk.side.records.routes.map((route) => route.truck_registration_number));
  await talk.says(`Lori ${one} iko wapi?`);
  expect((await talk.says(`na ${other}?`)).message).toMatch(new RegExp(`^Lori ${other}\n`));
  expect((await talk.says('Which trucks have offline GPS?')).message).toMatch(/^offline GPS: \d/);
});
