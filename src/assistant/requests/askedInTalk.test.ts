import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

const LATER = '(Inatekelezwa ukifungua HARBO Assistant kwa wakati huo.)';

test.each([
  [
    'Kila Ijumaa nitumie unpaid invoices pdf',
    `Ratiba imewekwa: Kila ijumaa 8:00\nAmri: "unpaid invoices pdf"\n${LATER}`,
  ],
  [
    'Weka ratiba kila Jumatatu saa 4 asubuhi nitumie unpaid invoices',
    `Ratiba imewekwa: Kila jumatatu 10:00\nAmri: "unpaid invoices"\n${LATER}`,
  ],
  ['kila siku saa 2 usiku nipe summary ya leo', `Ratiba imewekwa: Kila siku 20:00\nAmri: "summary ya leo"\n${LATER}`],
  ['Order zipi hazijalipwa?', 'Unpaid orders by registration name'],
  ['Naweza kulipa Kibaha Tyre Centre 500,000 leo?', 'Kibaha Tyre Centre\nAvailable balance'],
  ['Staff activity leo', 'Ukaguzi — shughuli'],
  ['Ongeza mteja mpya', 'Nimefungua Customers. Tumia kitufe'],
  [
    'Ongeza mteja mpya Magari Spares',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Magari Spares\n',
  ],
  ['Nipe invoice HC-0193 pdf', 'Sawa — nimefungua Invoices.\nTafuta: HC-0193'],
  ['Unpaid invoices for Kopa Ridge', 'Sawa — nimefungua Invoices.\nTafuta: Kopa Ridge\nChuja: hazijalipwa'],
])('"%s" is understood', async (words, reply) => {
  const talk = startTalk('CEO');
  const { message } = await talk.says(words);
  expect(message.slice(0, reply.length)).toBe(reply);
  expect(talk.side.bookings).toEqual([]);
});

test('a file and a mail hold the invoices of whoever is named, and of nobody else', async () => {
  const talk = startTalk('Admin');
  const own = talk.side.records.invoices.filter(({ customer_name }) => customer_name === 'Twiga Tiles').length;
  for (const words of ['Toa invoice za Twiga Tiles excel', 'Nitumie invoice za Twiga Tiles']) {
    expect((await talk.says(words)).message).toContain(` ${own} invoice row(s) `);
  }
});

test('figures of today never answer for another day, and a file of all days says so', async () => {
  const talk = startTalk('CEO');
  expect((await talk.says('What did we spend today?')).message).toMatch(/leo/);
  expect((await talk.says('What did we spend yesterday?')).answeredBy).toBe('request');
  expect((await talk.says('Export invoices za mwezi huu')).message).toMatch(/Sikuchuja kwa tarehe/);
});

test('"Futa ratiba" shows which there are, and plans nothing', async () => {
  const talk = startTalk('CEO');
  await talk.says('Kila Ijumaa nitumie unpaid invoices pdf');
  const before = (await talk.says('Ratiba zangu')).message;
  expect((await talk.says('Futa ratiba')).message).toBe(before);
});
