import { createSide } from '../../../../review-service/side';
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/** Questions write nothing, so all are asked of the same books. */
const books = createSide('live');

test.each([
  [
    'rows are taken out by anything that tells them, and the rest is counted and handed out',
    [
      ['magari yanayoenda Lubumbashi', 'Safari zilizo wazi — Lubumbashi: '],
      ['toa zilizo border', 'Safari zilizo wazi, bila mpakani — Lubumbashi: 4 '],
      ['ngapi zimebaki', 'Safari zilizo wazi, bila mpakani — Lubumbashi: 4 '],
      ['tuma excel', '✓ 4 mstari kutoka Safari zilizo wazi, bila mpakani — Lubumbashi '],
    ],
  ],
  [
    'names, days and amounts take out, too, one after the other',
    [
      ['unpaid invoices of HARBO LOGISTICS', 'Invoice hazijalipwa — HARBO LOGISTICS: '],
      ['exclude the ones from november', 'Invoice hazijalipwa — HARBO LOGISTICS · bila november: '],
      ['remove Twiga too', 'Invoice hazijalipwa — HARBO LOGISTICS · bila Twiga Tiles · bila november: '],
      ['order zote ambazo hazijalipwa', 'Unpaid orders'],
      ['toa zilizo chini ya milioni moja', 'Order hazijalipwa — bila zilizo chini ya milioni moja: '],
    ],
  ],
  [
    'what the list itself does not tell, the trips of its trucks do',
    [
      ['gari za Esther Swai', 'Lori — Esther Swai: lori T 810 DVD, T 728 DWS'],
      ['sio hiyo ya Twiga, ile nyingine', 'Lori — Esther Swai · bila Twiga Tiles: lori T 728 DWS'],
    ],
  ],
  [
    'a file gets more columns, and is made anew without some rows',
    [
      ['magari yaliyo mpakani, excel', '✓ 11 mstari '],
      ['ongeza namba za madereva', '✓ 11 mstari '],
      ['toa za Jengo', '✓ 8 mstari kutoka Safari zilizo wazi, mpakani — bila Jengo Cement Works '],
    ],
  ],
  [
    'other rows are put to a list',
    [
      ['magari yaliyo Morogoro', 'Safari zilizo wazi — Morogoro: 3 '],
      ['add the ones in Chalinze', 'Safari zilizo wazi — Morogoro · Chalinze: 8 '],
      ['LATRA zilizoisha', 'Hati za LATRA, zilizoisha: 11'],
      ['weka na zinazoisha mwezi wa kwanza', 'Hati za LATRA, zilizoisha — pamoja na zinazoisha mwezi wa kwanza: 18'],
    ],
  ],
  [
    'what the list does not hold is handed out, and money is taken out of an account',
    [
      ['salio la benki zote', 'Salio la benki: '],
      ['toa laki tano petty cash dar', 'Thibitisha cash withdraw:'],
      ['ghairi', ''],
      ['invoice za Twiga', 'Invoice — Twiga Tiles: '],
      ['toa invoice za Kopa', 'Nita-export invoice list (all, Kopa Ridge Mining) '],
    ],
  ],
] as const)('%s', async (_, talked) => {
  const talk = startTalk('CEO', books);
  for (const [words, told] of talked) expect((await talk.says(words)).message.slice(0, told.length)).toBe(told);
});

test('the phone numbers of drivers stand in the file that lacked them', async () => {
  const talk = startTalk('CEO', books);
  await talk.says('LATRA zilizoisha');
  const { message } = await talk.says('weka na namba za madereva');
  expect(message).toMatch(/^• T 103 DQC .* dereva Jackson Shirima · simu ya dereva \d{10}$/m);
});
