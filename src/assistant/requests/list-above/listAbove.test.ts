/*
 * Holds whole talks with the assistant against one set of books and compares its replies with the
 * expected text. Within a talk the order of messages matters, since a short one such as "ngapi
 * zimebaki" has a meaning only below the list told before it. Long talks are checked at each reply
 * by its beginning, the short ones only at their last reply by a pattern. The counts and sums
 * expected here are those of the shared books, so a change to that data can break talks that have
 * nothing else in common.
 */
import { createSide } from '../../../../review-service/side';
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  // Faked timers stand still until a test advances them, so whatever waits for a timeout would not
  // go on by itself. The books are made before this runs, because the body of a module is carried
  // out ahead of its hooks.
  jest.useFakeTimers();
});

/** Questions write nothing, so all are asked of the same books. */
const books = createSide('live');

// Each row is a title and its talk, as pairs of a message and the beginning of its reply. The
// numbers of one talk hang together: the bank has TZS 661,803,500, and 261,803,500 without the
// salary account, so 400,000,000 went out with it. Expired papers are 11, and 18 with those that
// end in January. Many beginnings stop at a space or colon on purpose: "4 " would not pass for 40.
// Where "Sijapata jibu" is expected in the middle of a talk, the next message still has to be
// understood from the list before it.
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
      [
        'toa Umoja Relief hao wana makubaliano',
        'Invoice hazijalipwa — HARBO LOGISTICS · bila Twiga Tiles · bila Umoja Relief Logistics · bila november: ',
      ],
      ['order zote ambazo hazijalipwa', 'Unpaid orders'],
      ['toa zilizo chini ya milioni moja', 'Order hazijalipwa — bila zilizo chini ya milioni moja: '],
    ],
  ],
  [
    'what is in one currency is taken out alone',
    [
      ['salio la benki zote', 'Salio la benki: '],
      ['toa zile za dola', 'Salio la benki — bila za dola: TZS 661,803,500'],
    ],
  ],
  [
    'courtesy behind an order of the rows changes nothing',
    [
      ['gari zote zinazotumika', 'Lori yanayotumika: '],
      ['sort by company pls', 'Lori yanayotumika: '],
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
    'those who have paid are left out with all that they owe',
    [
      ['invoice ambazo hazijalipwa', 'Invoice hazijalipwa: '],
      ['exclude the ones that paid something this month', 'Invoice hazijalipwa — bila '],
    ],
  ],
  [
    'an account that is none of those told is left out of all',
    [
      ['salio la bank', 'Salio la benki: TZS 661,803,500 + USD 129,373'],
      ['dola je', 'Salio la benki — USD: USD 129,373'],
      [
        'ukitoa account ya mshahara inabaki ngapi',
        'Salio la benki — bila SALARY ACCOUNT: TZS 261,803,500 + USD 129,373',
      ],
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
    'a list is put in another order, and keeps it in a file',
    [
      ['madereva wote na namba zao', 'Madereva: '],
      ['kwa alfabeti', 'Madereva: '],
      ['excel', '✓ '],
      ['invoice za Karanga ambazo hazijalipwa', 'Invoice hazijalipwa — Karanga Oils: 11 '],
      [
        'panga kwa tarehe, mpya kwanza',
        'Invoice hazijalipwa — Karanga Oils: 11 · USD 32,050 (sawa na TZS 83,330,000)\n• QT-0374 ',
      ],
      ['ongeza lori kwenye list', 'Invoice hazijalipwa — Karanga Oils: 11 '],
      ['anything waiting for my approval', 'Maombi ya malipo ambayo hayajaidhinishwa: '],
      ['which of them has waited longest', 'Maombi ya malipo ambayo hayajaidhinishwa, ya zamani zaidi:'],
      ['safari zilizo wazi ngapi', 'Safari zilizo wazi: 36 '],
      ['ngapi kati ya hizo ni za kwenda?', 'Safari zilizo wazi, bila za kurudi: 24 '],
    ],
  ],
  [
    'of the first in a ranking, just these are asked about, and then those at its other end',
    [
      ['top 3 trucks this month by profit', 'Faida — mwezi huu, kubwa zaidi:\n• T 355 DNJ: '],
      ['na 3 za mwisho', 'Faida — mwezi huu, ndogo zaidi:\n• T 617 DAR: '],
      ['who drives those', 'Faida — mwezi huu: madereva 3\n• Salum Kapinga: '],
    ],
  ],
  [
    'what is parted by something of which each has one row is told of each',
    [
      ['posho za madereva jana', 'Gharama za posho — jana: 5 '],
      ['kwa kila dereva', 'Gharama za posho — jana: madereva 5\n• Jackson Mbilinyi: TZS 290,000 '],
      ['T 355 DNJ inapendwa na nani', 'Sijapata jibu'],
      ['zipi zimelipwa hapo', 'Gharama za posho, zilizolipwa — jana: 5 '],
    ],
  ],
  [
    'what was asked of one month or country, and then of another, is asked of both',
    [
      ['diesel ya T 491 DFG mwezi huu', 'Gharama za Diesel — T 491 DFG · mwezi huu: 3 '],
      ['mwezi uliopita ilikuwa ngapi', 'Gharama za Diesel — T 491 DFG · mwezi uliopita: 1 '],
      ['lita ngapi kwa kila mwezi', 'Gharama za Diesel — T 491 DFG · mwezi uliopita – mwezi huu: lita 3700 '],
      ['tumefanya safari ngapi za zambia mwezi huu', 'Safari — Zambia · mwezi huu: 19 '],
      ['and congo', 'Safari — Congo · mwezi huu: 19 '],
      ['ipi inatulipa vizuri zaidi kwa safari moja', 'Sijapata jibu'],
    ],
  ],
  [
    'whose numbers are wanted is told of the trucks that stand there, and leaves the list as it was',
    [
      ['gari zilizopo kasumbalesa ni zipi', 'Safari zilizo wazi — Kasumbalesa: 5 '],
      ['nitumie na namba za madereva', 'Safari zilizo wazi — Kasumbalesa: 5 · lori 5\n• T 816 DQV: simu '],
      ['tunduma kuna ngapi', 'Safari zilizo wazi — Tunduma: lori T 103 DQC\n'],
    ],
  ],
  [
    'the whole list is more than the few that stand there, and so are the first ten below one record',
    [
      ['magari yaliyo mpakani', 'Safari zilizo wazi, mpakani: 11 '],
      ['za Kasumbalesa tu', 'Safari zilizo wazi, mpakani — Kasumbalesa: 5 '],
      ['nitumie list yote kwa excel', '✓ 11 mstari kutoka Safari zilizo wazi, mpakani '],
      ['which truck cost us the most in repairs this month', 'Gharama za matengenezo — mwezi huu, kubwa zaidi:'],
      ['who is the owner', 'Lori — T 133 DPA: mmiliki '],
      ['put the top 10 in a pdf', '✓ 9 mstari kutoka Gharama za matengenezo '],
    ],
  ],
  [
    'the second one is the next of those of whom the first was asked about',
    [
      ['who owes us the most', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge Mining: '],
      ['did they pay anything this month', 'Malipo yaliyopokelewa — Kopa Ridge Mining '],
      ['and the second one', 'Malipo yaliyopokelewa — Mlima Steel & Pipes '],
      ['na wa tatu?', 'Malipo yaliyopokelewa — Jengo Cement Works '],
    ],
  ],
  [
    'those on their way back are others, and one file holds both',
    [
      ['magari yanayoelekea Lubumbashi', 'Safari zilizo wazi — Lubumbashi: 8 '],
      ['yanayorudi Dar je', 'Safari zilizo wazi — Lubumbashi: 6 '],
      ['send both as excel', '✓ 8 mstari kutoka Safari zilizo wazi — Lubumbashi, na 6 mstari '],
    ],
  ],
  [
    'suppliers are left out by what they sell, and trucks tell how long they have stood',
    [
      ['suppliers wanaotudai kuanzia mkubwa', 'Tunadaiwa na suppliers, kubwa zaidi:'],
      ['ondoa wa mafuta', 'Tunadaiwa na suppliers bila wa mafuta, kubwa zaidi:\n• Kibaha Tyre Centre: '],
      ['which trucks are idle, no trip at the moment', 'Lori '],
      ['leave out the inactive ones', 'Lori bila safari, bila ambayo hayatumiki: 24'],
      [
        'how many days has each one been parked',
        'Lori bila safari, bila ambayo hayatumiki: 24\n• T 504 DWS: bila safari tangu ',
      ],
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
  // A talk of its own for each row keeps the lists of one row out of the next, so rows can be
  // moved or run alone. Messages inside a row can't be.
  const talk = startTalk('CEO', books);
  // The messages go one after the other, never at once, as each reply is the ground for the next.
  // The reply is cut to the length of what is expected, so whatever follows may differ. An empty
  // expectation, as after "ghairi", accepts any reply and only moves the talk on. The first
  // mismatch ends the row, and later messages aren't sent.
  for (const [words, told] of talked) expect((await talk.says(words)).message.slice(0, told.length)).toBe(told);
});

// Here the patterns check what is absent, too. In the one about Mwanza the row of the second truck
// comes right below the heading, and without the "m" flag its end is the end of the whole message:
// a row for the other truck would fail. The one for the alphabet wants two names on neighbouring
// lines, so the right names in another order fail as well.
test.each([
  [['petty cash dar', 'na tunduma', 'jumla ya hizo mbili'], / — Petty cash Dar es Salaam · Petty cash Tunduma: /],
  [
    ['T 105 DYL iko wapi', 'na T 379 DMG', 'yupi kati yao anaenda Mwanza?'],
    /· T 105 DYL · T 379 DMG: .*\n• T 379 DMG .*$/,
  ],
  [['HL-0347 imelipwa?', 'na HC-0356', 'HL-0383 je', 'jumla ya hizo ambazo hazijalipwa'], / bado: USD 11,000\n/],
  [['madereva wote', 'kwa alfabeti'], /Abdallah .*\n.*(?:Abdallah|Agnes) /],
])('of several that were spoken of, just these are meant: %s', async (said, told) => {
  const talk = startTalk('CEO', books);
  // These replies go unchecked, so a failure in the last one may have begun with any message
  // before it.
  for (const words of said.slice(0, -1)) await talk.says(words);
  // The type of at() allows for an empty list, hence the fallback; each row above has messages.
  expect((await talk.says(said.at(-1) ?? '')).message).toMatch(told);
});

// A column is asked for that the list of papers didn't tell: the rows are of trucks, and the phone
// belongs to the driver of each.
test('the phone numbers of drivers stand in the file that lacked them', async () => {
  const talk = startTalk('CEO', books);
  await talk.says('LATRA zilizoisha');
  // ADDED takes "weka na" as the order to add and leaves "namba za madereva" as what is wanted.
  const { message } = await talk.says('weka na namba za madereva');
  // With the "m" flag both anchors hold for a single line, so truck, driver and phone must stand
  // in one row, wherever it is in the list. The phone must be exactly ten digits and end the line:
  // a column behind it would break this.
  expect(message).toMatch(/^• T 103 DQC .* dereva Jackson Shirima · simu ya dereva \d{10}$/m);
});
