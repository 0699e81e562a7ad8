import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test('funds are added field by field, and once', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('ongeza salio')).message).toMatch(/^Ongeza salio la supplier[\s\S]*Ni supplier gani/);
  // A date is not taken for a supplier's name.
  expect((await talk.says('tarehe 2026-05-20')).message).toMatch(/^Ni supplier gani/);
  expect((await talk.says('Nuru')).message).toMatch(/^"Nuru" ni supplier gani\? Wapo 2: Nuru Petroleum Tunduma/);
  await talk.says('Gurudumu');
  await talk.says('2 milioni');
  const { message } = await talk.says('kiasi 3 milioni');
  expect(message).toMatch(/Supplier: Gurudumu Tyres\n• Kiasi: TZS 3,000,000\n• Tarehe: 2026-05-20/);

  const supplier = talk.side.records.suppliers.find(({ supplier_name }) => supplier_name === 'Gurudumu Tyres');
  const before = supplier?.available_amount ?? 0;
  talk.faults.add({ path: '/supplier-balances', method: 'POST', fault: { kind: 'lost reply' } });
  const done = await talk.says('ndio');
  const after = (before + 3_000_000).toLocaleString('en-US');
  expect(done.message).toMatch(new RegExp(`^Salio limeongezwa[\\s\\S]*Salio jipya \\(available\\): TZS ${after}`));
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu/);
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { amount: 3_000_000, date: '2026-05-20', currency: 'TZS' },
  ]);
});

test('what is begun in the evening and finished in the morning is of the morning', async () => {
  jest.setSystemTime(Date.parse('2026-05-20T14:00:00Z'));
  const talk = startTalk('Accountant');
  await talk.says('ongeza salio');
  jest.setSystemTime(Date.parse('2026-05-21T06:00:00Z'));
  await talk.says('Gurudumu');
  expect((await talk.says('500000')).message).toContain('Tarehe: 2026-05-21\n');
  // The date in the summary is booked, even on a later day.
  jest.setSystemTime(Date.parse('2026-05-22T06:00:00Z'));
  await talk.says('ndio');
  expect(talk.side.bookings[0]?.body).toMatchObject({ date: '2026-05-21' });
});

test('funds that can not be read after the entry are not told', async () => {
  const talk = startTalk('Accountant');
  await talk.says('Add balance to QIM 20000000');
  let reads = 0;
  const when = () => ++reads > 1;
  talk.faults.add({ path: '/supplier-balances', method: 'GET', fault: { kind: 'status', status: 500 }, when });
  const { message } = await talk.says('ndio');
  expect(message).toMatch(/^Salio limeongezwa/);
  expect(message).not.toContain('Salio jipya');
});
