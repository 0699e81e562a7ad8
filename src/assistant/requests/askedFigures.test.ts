import { startTalk } from '../../../test/talk';
import { sumOf, tzs } from '../answers/reading/answerTexts';
import { readRequest } from './readRequest';

beforeAll(() => {
  jest.useFakeTimers();
});

test('a file and a mail hold the invoices of whoever is named, and of nobody else', async () => {
  const talk = startTalk('Admin');
  const own = talk.side.records.invoices.filter(({ customer_name }) => customer_name === 'Twiga Tiles').length;
  expect((await talk.says('Toa invoice za Twiga Tiles excel')).message).toContain(` ${own} invoice row(s) `);
  const others = talk.side.records.invoices.length - own;
  const left = await talk.says('Invoice zote kwenye excel, isipokuwa za Twiga Tiles');
  expect(left.message).toContain(` ${others} mstari`);
  await talk.says('Nitumie invoice za Twiga Tiles');
  expect((await talk.says('ndio')).message).toContain(` ${own} invoice row(s) `);
});

test('whoever is left out is in none of the sums', async () => {
  const talk = startTalk('CEO');
  const { invoices, trucks } = talk.side.records;
  const owned = trucks.filter(({ owner_display_name }) => owner_display_name === 'Mariam Shayo');
  const plates = owned.map(({ registration_number }) => registration_number);
  const left = invoices.filter(
    ({ customer_name, registration_number }) =>
      customer_name !== 'Twiga Tiles' && !plates.includes(registration_number),
  );
  const { message } = await talk.says('invoice bila Twiga Tiles bila Mariam Shayo');
  expect(message).toContain(`Invoice — bila Twiga Tiles · bila Mariam Shayo: ${left.length} · `);
});

test('what customers paid is what came into the account, with its VAT', async () => {
  const talk = startTalk('CEO');
  const { invoice_number = '', amount_paid = 0 } =
    talk.side.records.invoicePayments.find((payment) => payment.include_vat_on_bank_deposit) ?? {};
  const { message } = await talk.says(`malipo ya ${invoice_number} yameingia akaunti gani`);
  expect(message).toContain(`${tzs(amount_paid * 1.18)} na VAT · `);
});

test('how many invoices are paid also tells of those that were paid in part', async () => {
  const { message } = await startTalk('CEO').says('invoice zimelipwa ngapi');
  expect(message).toMatch(/^Invoice zilizolipwa: \d+ .*\n\nInvoice zilizolipwa sehemu: \d+ .*\n• Zimelipwa: /s);
});

test('what was taken to a town is told without what came back from there', async () => {
  const talk = startTalk('CEO');
  const { message } = await talk.says('mwezi uliopita tulipeleka mizigo Lubumbashi mara ngapi');
  expect(message).toContain(' → Lubumbashi ');
  expect(message).not.toContain('Lubumbashi → ');
  expect((await talk.says('na kurudi na mzigo toka huko?')).message).not.toContain(' → Lubumbashi ');
});

test('how much of the orders is paid also counts what was paid of a part', async () => {
  const talk = startTalk('CEO');
  const paid = sumOf(talk.side.records.stockOrders, (order) => order.paid_amount);
  expect((await talk.says('order zetu, kiasi gani kimelipwa')).message).toContain(` · imelipwa ${tzs(paid)} kati ya `);
});

test('figures of today never answer for another day, and a file holds the days that were named', async () => {
  const talk = startTalk('CEO');
  expect((await talk.says('What did we spend today?')).message).toMatch(/leo/);
  expect((await talk.says('What did we spend yesterday?')).answeredBy).toBe('request');
  expect((await talk.says('How many trips did we do last month?')).message).not.toContain(' mstari');
  expect((await talk.says('Export invoices za mwezi huu')).message).toMatch(/\(all, mwezi huu\)/);
});

test('all that is listed behind a truck is told of that truck', async () => {
  const { message } = await startTalk('Clerk').says(
    'T 355 DNJ: ilipo, dereva na simu yake, invoice na kama kuna tatizo lolote limeripotiwa',
  );
  for (const told of ['Lori', 'Invoice', 'Ubovu ulioripotiwa']) expect(message).toContain(`${told} — T 355 DNJ: `);
});

test('papers that nobody has to renew are left out, and named', async () => {
  const { message } = await startTalk('Clerk').says('latra zilizo expire');
  expect(message).toContain('Sikuhesabu hati 1 za lori zisizotumika na 2 ambazo zina mpya.');
});

test('what leaves a word unexplained goes to the server as it was typed', async () => {
  const talk = startTalk('CEO');
  for (const words of [
    'anadaiwa kiasi gani',
    'driver?',
    'faida ya mwakani',
    'magari yanayokarabatiwa Tunduma',
    'orders zilizofutwa mwezi huu',
    'Dereva amelipwa posho?',
    'speed ya T 103 DQC',
    'kuna mteja anaomba punguzo kwa safari zote, nikubali',
    'Congo wanatumia hela gani',
    'nani mfanyakazi bora',
    'What will the weather be like in Tunduma tomorrow?',
    'Can you suggest a slogan for a fuel station?',
    'Lori zetu zina rangi gani?',
    'Lori ngapi ni nyekundu?',
    'How much VAT is on HL-0382?',
    'Mambo ya kuzingatia kabla ya kusaini mkataba wa mwaka mzima na mteja mkubwa ni yapi?',
    'tunaweza kupata faida safari za Kigali kwa bei ya diesel ya sasa, au bora tupunguze magari huko?',
    'deni la Mlima limepungua',
    'who owes more than Kopa Ridge',
    'salio la NMB',
    'wateja waliolipa mwezi huu lakini bado wanadaiwa',
    'andika tangazo la kazi ya fundi wa magari makubwa',
    'tafsiri kwa kifaransa: mzigo wako umevuka mpaka leo',
    'Sentensi hii ni sahihi kwa Kiingereza, "We have receive your payment yesterday"?',
    'Nitafutie methali ya Kiswahili inayohusu uvumilivu, nataka kuifungulia kikao cha wafanyakazi',
    'printer inatoa karatasi nyeupe, tatizo nini',
    'gari la boss liko wapi',
    'gari la ofisi liko wapi',
    'gari la makamba liko wapi',
    'madereva wa zamani',
    'invoice zenye kosa',
    'deni la ndugu yangu ni kiasi gani',
    'gharama za mwanzo wa mwezi',
    'other expenses in october',
    'gharama za faini',
    'rafiki yangu ananiuzia lori kwa milioni 85, ina km laki saba, unaona ni bei nzuri',
  ]) {
    await talk.says(words);
    expect(talk.session().conversationMemory.lastActionKind).toBe('ask_question');
  }
});

test('a word that hardly changes the question is left out, and named', async () => {
  const talk = startTalk('Accountant');
  for (const [words, told, untaken] of [
    ['which bank keeps the QIM collections account', 'Salio la benki — QIM TRANSPORT collections: ', '"keeps"'],
    ['Which supplier sold us diesel last month', 'Gharama za Diesel — mwezi uliopita: ', '"sold"'],
  ] as const) {
    const { message } = await talk.says(words);
    expect(message.startsWith(told)).toBe(true);
    expect(message.endsWith(`\n\nSijazingatia: ${untaken}.`)).toBe(true);
  }
});

test('whom a question names and no answer heeds is named back', async () => {
  const { message } = await startTalk().says('Nimeongea na Twiga leo asubuhi, Kopa Ridge wanadaiwa ngapi');
  expect(message).toMatch(/^Invoice hazijalipwa — Kopa Ridge Mining: /);
  expect(message).toMatch(/\n\nSijazingatia: "Twiga"\.$/);
});

test('whoever works on the road is answered like everybody, but hears of no money', async () => {
  const talk = startTalk('Tracking');
  expect((await talk.says('magari yaliyoko Tunduma border')).message).toMatch(
    /^Safari zilizo wazi, mpakani — Tunduma: /,
  );
  expect((await talk.says('salio la benki')).message).toBe('Taarifa za fedha zinapatikana kwa Admin / Ops tu.');
  // Trucks come in as money does, and tyres are more than their price.
  for (const words of ['magari yaliyoingia leo', 'tairi za T 810 DVD']) {
    expect((await talk.says(words)).answeredBy).toBe('request');
  }
  // Nor is a bare number money, or where a tyre is.
  await talk.says('T 516 DYL iko wapi');
  expect((await talk.says('samahani 105')).message).toMatch(/^Lori T 105 DYL/);
  await talk.says('T 355 DNJ iko wapi');
  expect((await talk.says('hiyo ya tairi iko wapi hasa')).message).toMatch(/^Lori T 355 DNJ/);
  expect((await startTalk('Clerk').says('mishahara ya mwezi huu')).message).toMatch(/^Mshahara wako — /);
  expect((await startTalk('HR Manager').says('advance zilizoombwa ni ngapi')).message).toMatch(
    /^Maombi .* ya advance: /,
  );
});

test('what is owed on the road and each month is told as one sum', async () => {
  const talk = startTalk();
  const isOpen = ({ amount, paid_amount }: { amount: number; paid_amount: number }) => amount > paid_amount;
  const [bill] = talk.side.records.monthlyExpenses.filter((row) => isOpen(row) && /service/i.test(row.expense_name));
  for (const words of [
    `${bill?.truck_registration_number} madeni yake`,
    `${bill?.supplier_name} kazi ambazo hatujalipa`,
    'magari ya Mariam Shayo gharama ambazo hazijalipwa',
  ]) {
    const [costs = '', all = ''] = (await talk.says(words)).message.split('\n\nJumla yote: ');
    const sums = [...costs.matchAll(/^(?:Gharama|Monthly expenses) ambazo hazijalipwa — .*?TZS ([\d,]+)/gm)];
    const owed = sumOf(sums, ([, sum = '']) => Number(sum.replaceAll(',', '')));
    expect([words, all.split('\n', 1)[0]]).toEqual([words, tzs(owed)]);
  }
});

test('of a truck that the company does not have, those with nearly the same plate are named', async () => {
  const talk = startTalk();
  const [plate = ''] = talk.side.records.trucks.map(({ registration_number: own }) => own);
  const turned = plate.replace(/(.)(.)$/, '$2$1');
  const { message } = await talk.says(`gharama za ${turned} mwezi huu`);
  expect(message).toContain(`Sikupata lori "${turned}"`);
  expect(message.split('Karibu: ')[1]).toContain(plate);
  expect((await talk.says(`invoice za ${plate} mwezi huu`)).message).not.toContain('Sikupata');
});

test('what was paid twice takes nothing off the debt for other costs', async () => {
  const talk = startTalk();
  const costs = talk.side.records.expenses.filter(({ is_qa: isQa }) => !isQa);
  const twice = costs.find((cost) => cost.supplier_id && cost.paid_amount > cost.total_amount);
  const own = costs.filter(({ supplier_id: id, unpaid_amount: unpaid }) => id === twice?.supplier_id && unpaid > 0);
  const owed = `${own.length} · ${tzs(sumOf(own, ({ unpaid_amount: unpaid }) => unpaid))}`;
  expect((await talk.says(`${twice?.supplier_name} tunadaiwa`)).message).toContain(`Expenses hazijalipwa: ${owed}\n`);
});

test('HR asks who works as what, on which terms, and what somebody earns and owes', async () => {
  const talk = startTalk('HR Manager');
  const { employees, loans } = talk.side.records.hr;
  const working = employees.filter(({ employment_status: status }) => /^(?:active|suspended)$/.test(status));
  const [loan] = loans;
  const debtor = employees.find(({ id }) => id === loan?.employeeId)?.full_name ?? '';
  const guards = working.filter(({ job_title: job }) => job === 'Guard');
  const temporary = working.filter(({ employment_type: terms }) => terms === 'contract');
  expect((await talk.says('walinzi wako wangapi')).message).toContain(`Guard: ${guards.length}\n`);
  expect((await talk.says('staff on temporary contracts')).message).toContain(`wa mkataba: ${temporary.length}\n`);
  expect((await talk.says(`mshahara wa ${debtor}`)).message).toMatch(
    /Mshahara kwa mwezi TZS [\d,]+ · makato: mkopo TZS/,
  );
  expect((await talk.says('ana mkopo?')).message).toContain(`Mkopo wa ${debtor}: bado TZS`);
  expect((await talk.says('kodi ya ofisi imelipwa?')).message).toContain(' · RENT OFFICE · TZS 1,800,000 · ');
  expect((await talk.says('likizo ya Peter Chacha')).message).toMatch(
    /^Likizo — Peter Chacha: 1\n.* siku 21 · anarudi /,
  );
  // The server tells of one's leave at a time: "none" would be wrong.
  expect((await talk.says('nani yuko likizo leo')).message).not.toContain('hakuna');
  const { message } = await talk.says('nani analipwa mshahara mkubwa zaidi');
  const earned = [...message.matchAll(/• .+?: TZS ([\d,]+)/g)].map(([, due = '']) => Number(due.replaceAll(',', '')));
  expect(earned.length).toBeGreaterThan(1);
  expect(earned).toEqual(earned.toSorted((a, b) => b - a));
});

test('a day that the month before lacks is still to come, or the last one that there was', () => {
  jest.useFakeTimers({ now: Date.parse('2026-12-29T08:00:00Z') });
  const dayIn = (words: string) => readRequest(words).periods[0]?.from;
  expect(dayIn('Kuna hela ya mishahara ya tarehe 31?')).toBe('2026-12-31');
  expect(dayIn('Invoice za tarehe 31 zilikuwa ngapi?')).toBe('2026-10-31');
});
