import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

const posted = ({ side }: Talk, path: string) => side.bookings.filter((booking) => booking.path.startsWith(path));

test.each([
  ['mteja', '/customers', 'Mteja'],
  ['supplier', '/suppliers', 'Msambazaji'],
])('a new %s whose answer was lost is found by its name, and there once', async (entity, path, label) => {
  const talk = startTalk('Clerk');
  expect((await talk.says(`Ongeza ${entity} Velmora Haulage simu 0712345678`)).message).toContain('• Simu: 0712345678');
  talk.faults.add({ path, method: 'POST', fault: { kind: 'lost reply' } });
  expect((await talk.says('ndio')).message).toBe(`${label} "Velmora Haulage" ameongezwa kwa mafanikio.`);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu kinachosubiri/);
  expect(posted(talk, path)).toHaveLength(1);
});

test('while nobody knows whether it is stored, it waits; whoever leaves it is told', async () => {
  const talk = startTalk('Clerk');
  await talk.says('Ongeza mteja Velmora Haulage');
  // The list answers before the customer goes out, and not after.
  let reads = 0;
  const afterFirst = () => {
    reads += 1;
    return reads > 1;
  };
  talk.faults.add({ path: '/customers', method: 'GET', fault: { kind: 'status', status: 500 }, when: afterFirst });
  talk.faults.add({ path: '/customers', method: 'POST', fault: { kind: 'lost reply' } });
  expect((await talk.says('ndio')).message).toMatch(/^Haijulikani kama mteja "Velmora Haulage" amehifadhiwa/);
  talk.restart();
  expect((await talk.says('Fungua trucks')).message).toMatch(/huenda imerekodiwa/);
  talk.faults.clear();
  await talk.says('Ongeza mteja Velmora Haulage');
  expect((await talk.says('ndio')).message).toMatch(/ameongezwa kwa mafanikio/);
  expect(posted(talk, '/customers')).toHaveLength(1);
});

test('a position goes out once, in the words of whoever may post it', async () => {
  const talk = startTalk('Tracking');
  const [, , route] = talk.side.records.routes.filter(({ status }) => status === 'open');
  const command = `Sasisha position ya lori ${route?.truck_registration_number} kuwa Morogoro Mjini`;
  talk.faults.add({ path: '/positions', fault: { kind: 'lost reply' } });
  expect((await talk.says(command)).message).toMatch(/^Haijulikani kama position "Morogoro Mjini" imefika/);
  talk.faults.clear();
  expect((await talk.says(command)).message).toMatch(/^Position imesasishwa: Morogoro Mjini \(/);
  expect(posted(talk, '/positions').map(({ body }) => body)).toMatchObject([
    { position: 'Morogoro Mjini', position_name: 'Morogoro Mjini', route_id: route?.id },
  ]);

  const told = await talk.says(`${route?.truck_registration_number} amefika Iringa`);
  const unsure = await talk.says(`Sasisha position ya ${route?.truck_registration_number} Iringa`);
  expect(unsure.suggestions).toEqual([`Sasisha position ya lori ${route?.truck_registration_number} kuwa Iringa`]);
  expect(told.suggestions).toEqual(unsure.suggestions);
  talk.faults.add({ path: '/reports/tracking', fault: { kind: 'status', status: 500 } });
  talk.faults.add({ path: '/tracking', fault: { kind: 'status', status: 500 } });
  expect((await talk.says(command)).message).toMatch(/^Sikuweza kusoma safari zilizo wazi/);
  expect(posted(talk, '/positions')).toHaveLength(1);
  expect((await startTalk('Viewer').says(command)).message).toBe('Huna ruhusa ya kusasisha position ya lori.');
});
