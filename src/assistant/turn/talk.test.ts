import { startTalk } from '../../../test/talk';

beforeEach(() => {
  jest.useFakeTimers();
});

test('an accountant asks, opens a list and finds the talk again after a restart', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('Kuna invoice ngapi hazijalipwa?')).message).toMatch(/^Invoice hazijalipwa: \d+ · TZS/);
  await talk.says('Fungua suppliers');
  talk.restart();
  expect((await talk.says('amri zangu')).message).toMatch(/Fungua suppliers \(executed\)\n.*Kuna invoice ngapi/);
  expect([talk.opened, talk.side.bookings]).toEqual([['suppliers'], []]);
});

test('while the assistant service fails, the live figures answer; offline nobody invents any', async () => {
  const talk = startTalk('CEO');
  talk.faults.add({ path: '/assistant/ask', fault: { kind: 'status', status: 500 } });
  const { message } = await talk.says('Tuna hali gani kwa ujumla kibiashara?');
  expect(message).toMatch(/^Muhtasari wa mfumo \(live\):\n• Invoice: \d+ · hazijalipwa: TZS [\d,]+\n/);
  expect(message).toMatch(/Jaribu tena baada ya muda mfupi kwa majibu ya kina zaidi\.$/);

  talk.faults.add({ fault: { kind: 'no connection' } });
  const offline = await talk.says('Tuna faida gani?');
  expect(offline.message).not.toMatch(/\d/);
  expect((await talk.says('Fungua trucks')).navigated).toBe(true);
});

test('a microphone that opened by itself books nothing', async () => {
  const talk = startTalk('Accountant');
  await talk.says('Balance transfer kutoka QIM kwenda Gurudumu Tyres kiasi 5000 tarehe leo maelezo mafuta');
  for (const heard of ['ndio', 'post zote', 'unda invoice zote']) {
    const { suggestions } = await talk.says(heard, { isHandsFree: true });
    expect([suggestions, talk.side.bookings]).toEqual([[heard, 'ghairi'], []]);
  }
  // Other replies stand below the summary now, so the first yes only shows it again.
  expect((await talk.says('ndio')).message).toMatch(/^Balance transfer[\s\S]*Thibitisha\?/);
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(1);
});
