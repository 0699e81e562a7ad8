import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test('a plan that was just made is put right, and no second one stands beside it', async () => {
  const talk = startTalk('CEO');
  await talk.says('Kila siku saa 12 jioni nitumie trailers csv');
  expect((await talk.says('ndio')).message).toBe('Tayari imewekwa: Kila siku 18:00 — "trailers csv".');
  expect((await talk.says('hapana itakuwa kelele, iwe jumatano tu muda uleule')).message).toMatch(
    /^Ratiba imebadilishwa: Kila jumatano 18:00/,
  );
  expect((await talk.says('actualy make it 5')).message).toMatch(/^Ratiba imebadilishwa: Kila jumatano 17:00/);
  expect((await talk.says('fanya saa moja na nusu badala ya saa kumi na moja')).message).toMatch(
    /^Ratiba imebadilishwa: Kila jumatano 7:30/,
  );
  expect((await talk.says('saa 2 asubuhi, kwenye csv')).message).toMatch(/^Ratiba imebadilishwa: Kila jumatano 8:00/);
  expect((await talk.says('iwe kwa email, sio whatsapp')).message).toContain('"trailers csv kwa email"');
  const { message } = await talk.says('Ratiba zangu');
  expect(message.match(/trailers csv/g)).toHaveLength(1);
  const refusal = await talk.says('kila tarehe 1 nitumie gharama za magari pdf');
  expect((await talk.says('actually make it the 25th')).message).toBe(refusal.message);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu kinachosubiri/);
  expect((await talk.says('actually cancel that plan')).message).toBe(message);
  await talk.says('Futa ratiba 1');
});

test('"Futa ratiba" shows which there are, and its number takes one away', async () => {
  const talk = startTalk('CEO');
  await talk.says('Kila Ijumaa nitumie unpaid invoices pdf');
  const before = (await talk.says('Ratiba zangu')).message;
  expect((await talk.says('Futa ratiba')).message).toBe(before);
  const only = await talk.says('Actually drop that one, the customer gets his own');
  expect(only.message).toMatch(/^Ratiba imefutwa/);
  await talk.says('Kila Ijumaa nitumie unpaid invoices pdf');
  await talk.says('Kila Jumatatu nitumie wateja csv');
  expect((await talk.says('Futa ratiba 1')).message).toMatch(/^Ratiba imefutwa: Kila jumatatu 8:00/);
  await talk.says('Kila Jumanne nitumie wateja csv');
  const calledOff = await talk.says('actually cancel that, I will ask when I need it');
  expect(calledOff.message).toMatch(/^Ratiba imefutwa: Kila jumanne 8:00/);
  await talk.says('Kila Jumanne nitumie wateja csv');
  expect((await talk.says('basi ondoa hiyo ya jumanne nimebadilisha mawazo')).message).toMatch(/^Ratiba imefutwa/);
  await talk.says('Kila Jumanne nitumie wateja csv');
  expect((await talk.says('hapana asante')).message).toBe('Sawa. Ukihitaji kingine, sema tu.');
  expect((await talk.says('usitume jumanne, iwe ijumaa')).message).toMatch(/^Ratiba imebadilishwa: Kila ijumaa/);
  expect((await talk.says('boss amebadili mawazo, futa hiyo')).message).toMatch(/^Ratiba imefutwa/);
});

test('a plan is taken away by what it tells, or its day', async () => {
  const talk = startTalk('CEO');
  await talk.says('Kila jumatatu saa moja asubuhi nitumie salio la akaunti zote');
  await talk.says('Kila alhamisi nitumie unpaid invoices pdf');
  expect((await talk.says('una ratiba gani nyingine ulizoniwekea?')).message).toMatch(/^Ratiba zako.*salio/s);
  expect((await talk.says('hiyo ya salio ifute')).message).toBe('Ratiba imefutwa: Kila jumatatu 7:00');
  expect((await talk.says('cancel the thursday one')).message).toBe('Ratiba imefutwa: Kila alhamisi 8:00');
});

test('a plan of the answer above is kept by what that has listed', async () => {
  const talk = startTalk('CEO');
  expect((await talk.says('kila jumatatu nitumie hiyo')).message).toMatch(/^Sijaweka ratiba: taja ripoti/);
  await talk.says('Invoice hazijalipwa za Kopa Ridge');
  const { message } = await talk.says('halafu kila jumatatu nitumie hiyo');
  expect(message).toContain('"nitumie Invoice hazijalipwa — Kopa Ridge Mining"');
  await talk.says('Futa ratiba 1');
  await talk.says('vibali vinavyoisha wiki ijayo');
  const reminder = await talk.says('weka reminder kila jumatatu nitumiwe hii list');
  expect(reminder.message).toContain('"nitumie Hati — wiki ijayo"');
  await talk.says('Futa ratiba 1');
  await talk.says('Nitumie ripoti ya madeni ya wateja kwenye email yangu');
  await talk.says('ndio');
  const mailed = await talk.says('na kila ijumaa saa 10 jioni iwe inakuja yenyewe');
  expect(mailed.message).toContain('Kila ijumaa 16:00\nAmri: "nitumie ripoti ya madeni ya wateja kwenye email yangu"');
  await talk.says('Futa ratiba 1');
});

test('another time beside a no moves the plan, and never takes it away', async () => {
  const talk = startTalk('CEO');
  await talk.says('Safari zilizo wazi');
  expect((await talk.says('can i get this every day at 6pm?')).message).toMatch(/^Ratiba imewekwa: Kila siku 18:00/);
  for (const [words, label] of [
    ['actually 5:30 would be better', 'Kila siku 17:30'],
    ['hapana bora ijumaa saa kumi jioni', 'Kila ijumaa 16:00'],
    ['saa mbili asubuhi iwe imefika', 'Kila ijumaa 8:00'],
  ] as const)
    expect((await talk.says(words)).message).toContain(`Ratiba imebadilishwa: ${label}`);
  for (const words of ['jumapili hapana', 'hapana, jumatatu baada ya kikao'])
    expect((await talk.says(words)).message).toMatch(/^Ratiba iko vilevile: Kila ijumaa 8:00/);
  await talk.says('Futa ratiba 1');
});

test('what no plan can hold is said, and changes nothing', async () => {
  const talk = startTalk('CEO');
  await talk.says('every monday at 8 send me the unpaid invoices');
  for (const words of ['jumapili usitume', 'weka na bank balances humo, iwe pdf', 'Elisha wa finance naye apate'])
    expect((await talk.says(words)).message).toMatch(/^Ratiba iko vilevile: Kila jumatatu 8:00 — "send me the unpaid/);
  expect((await talk.says('make it 7am, and excel not pdf')).message).toMatch(
    /^Ratiba imebadilishwa: Kila jumatatu 7:00\nAmri: "send me the unpaid invoices excel"/,
  );
  expect((await talk.says('gharama za jana')).message).toMatch(/^Gharama — jana/);
  await talk.says('Futa ratiba 1');
  const clerk = startTalk('Accountant');
  const refusal = await clerk.says('kila siku saa 11 jioni nitumie ripoti ya hela zilizoingia');
  expect((await clerk.says('jumapili usitume')).message).toBe(refusal.message);
});
