/*
 * Checks, message by message, how Swahili and English replies about a customer's statement are
 * applied to its list of invoices. One fixture draft goes through saidOfInvoices, which returns a
 * new draft with the answer, or null where the words order nothing of the list. The expected
 * answers are whole strings, so wording, order and number format are pinned too. Separate tables
 * cover notHeard, which marks the lines that unclear words name, and numberCorrected, which swaps
 * one invoice number for another.
 */
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { notHeard, saidOfInvoices } from './linesSaid';
import { numberCorrected } from './numberCorrected';

/**
 * The place is the number that "mstari 2" refers to. No separate amount is set, so spokenLines
 * falls back to amountUsd for it.
 */
const line = (
  place: number,
  ...[invoiceNumber, truckHint, date, amountUsd, words]: [string, string, string, number, string]
) => ({
  ...{ place, invoiceNumber, truckHint, date, amountUsd, words, rowIndex: place },
});
/**
 * The first two share a truck, so the case that leaves one of them out by its plate also gives the
 * month and the destination.
 */
const lines = [
  line(1, 'HC-0339', 'T 748 DUG', '2026-10-07', 1700, 'Lilongwe'),
  line(2, 'HC-0394', 'T 748 DUG', '2026-08-21', 3900, 'Bujumbura'),
  line(3, 'QT-0392', 'T 575 DRU', '2026-10-12', 3700, 'Kigali'),
];
/**
 * Trips without an invoice hang on the first line, where unnumberedIn collects them and
 * withUnnumbered puts them back. Their places, 5 and 7, leave 4 and 6 free, so "toa mstari 6"
 * meets no line. Only HC-0339 is posted: an order to leave it out is answered with "inabaki kama
 * ilivyo" and doesn't count as leaving out.
 */
const draft = {
  customerLabel: 'Mto Copper Traders',
  lines: [
    {
      ...lines[0],
      unnumbered: [
        { place: 5, truckHint: 'T 249 DGQ', date: '2026-10-08', amountUsd: 6800 },
        { place: 7, truckHint: 'T 632', date: '2026-10-09', amountUsd: 500 },
      ],
    },
    lines[1],
    lines[2],
  ],
  result: {
    rows: lines.map(({ invoiceNumber: query }, at) => ({
      query,
      status: at === 0 ? 'posted' : 'not_posted',
      matches: [],
    })),
  },
} as unknown as CustomerStatementDraft;

// Without a "mstari" number, sortedIn counts only lines that aren't in the books: with HC-0339
// posted, "ya kwanza" is HC-0394. With one, the list's own places count, so "mstari 2" is HC-0394
// as well. A clause that only quotes former values isn't reported as unclear: "hiyo 12" matches
// the day in 2026-10-12, which the same message changes to 2026-10-10. A day for all new invoices
// counts only if its clause says nothing else, so "ila ya Kigali" makes it undefined. Answers
// follow the order of the list, with what wasn't understood last.
test.each([
  ['toa ile ya August ya T 748 DUG, Bujumbura. hiyo invoice tuliifuta', '✓ HC-0394 imeachwa nje.'],
  [
    'ya Kigali T 575 DRU bei ni dola 3,600 sio 3,700, kakubali kwa simu',
    '✓ QT-0392: USD 3,600 · T 575 DRU · 2026-10-12.',
  ],
  ['QT-0392 wameandika 3,700 lakini tulipunguza, iwe 3,500', '✓ QT-0392: USD 3,500 · T 575 DRU · 2026-10-12.'],
  ['the truck for QT-0392 was T 202 DMW', '✓ QT-0392: USD 3,700 · T 202 DMW · 2026-10-12.'],
  ['T 575 DRU wamekosea, ni DUR', '✓ QT-0392: USD 3,700 · T 575 DUR · 2026-10-12.'],
  ['T 632 ni T 632 DFU', '✓ USD 500 · T 632 DFU · 2026-10-09.'],
  ['hiyo T 632 ni DFU', '✓ USD 500 · T 632 DFU · 2026-10-09.'],
  ['HC-0394 bado hawajakubali', '✓ HC-0394 imeachwa nje.'],
  ['T 575 DRU tulikubaliana 3,500 sio 3,700', '✓ QT-0392: USD 3,500 · T 575 DRU · 2026-10-12.'],
  ['the price for T 575 DRU was 3,500 not 3,700', '✓ QT-0392: USD 3,500 · T 575 DRU · 2026-10-12.'],
  ['na namba 3 T 575 DRU bado inapakia, usitoe invoice yake leo', '✓ QT-0392 imeachwa nje.'],
  ['QT-0392 haijashusha, invoice yake baadaye', '✓ QT-0392 imeachwa nje.'],
  ['QT-0392 ni shilingi milioni 9 na laki 6, ni sahihi', '✓ QT-0392: TZS 9,600,000 · T 575 DRU · 2026-10-12.'],
  ['HC-0339 iache 1,700 kama ilivyo, tutaongea nao', '✓ HC-0339 inabaki kama ilivyo kwenye vitabu.'],
  [
    'QT-0392 tarehe iwe 2026-10-10, hiyo 12 ni siku waliyopokea mzigo',
    '✓ QT-0392: USD 3,700 · T 575 DRU · 2026-10-10.',
  ],
  ['za Bujumbura na Kigali sio zetu, achana nazo', '✓ HC-0394 imeachwa nje.\n✓ QT-0392 imeachwa nje.'],
  ['wamekubali zote isipokuwa HC-0394', '✓ HC-0394 imeachwa nje.'],
  ['hiyo ya kwanza hawajakubali, nyingine weka', '✓ HC-0394 imeachwa nje.'],
  ['iache kama ilivyo kwetu. post iliyobaki', undefined],
  ['HC-0339 iache kama ilivyo kwetu, zingine weka', '✓ HC-0339 inabaki kama ilivyo kwenye vitabu.'],
  ['HC-0339 wamekosea, ni 6,800 sio 1,700, yetu iache ilivyo', '✓ HC-0339 inabaki kama ilivyo kwenye vitabu.'],
  ['HC-0339 ni 6,800 kwetu, ya kwetu ndiyo sahihi, usibadilishe', '✓ HC-0339 inabaki kama ilivyo kwenye vitabu.'],
  ['post zote ila ya Arusha', '❔ Sikuelewa "ya Arusha": sijabadilisha kitu kwa hilo.'],
  ['post zote za Mto Copper', undefined],
  ['post zote za Twiga Tiles', '❔ Sikuelewa "post zote za Twiga Tiles": sijabadilisha kitu kwa hilo.'],
  ['T 249 DGQ ni HC-0384', '✓ HC-0384: USD 6,800 · T 249 DGQ · 2026-10-08.'],
  ['QT-0392 ni 9,600,000', '❔ Sikuelewa "QT-0392: jumla 9,600,000" (shilingi au dola?): sijabadilisha kitu kwa hilo.'],
  ['mstari 2 ni dola 1,800 jamani, sijui wameitoa wapi', '✓ HC-0394: USD 1,800 · T 748 DUG · 2026-08-21.'],
  ['HC-0394 ni shilingi 3,900,000', '✓ HC-0394: TZS 3,900,000 · T 748 DUG · 2026-08-21.'],
  ['QT-0392 iwe ya dola, sio shilingi', '✓ QT-0392: USD 3,700 · T 575 DRU · 2026-10-12.'],
  [
    'QT-0392 ni shilingi, sio dola',
    '❔ Sikuelewa "QT-0392: jumla TZS 3700" (shilingi au dola?): sijabadilisha kitu kwa hilo.',
  ],
  ['line 5 price is USD 6,900', '✓ USD 6,900 · T 249 DGQ · 2026-10-08.'],
  ['mstari 5 ni 6,900', '✓ USD 6,900 · T 249 DGQ · 2026-10-08.'],
  ['Mto Copper, tarehe ya invoice iwe 20 Okt 2026', '✓ Tarehe ya invoice mpya: 2026-10-20.'],
  [
    'invoice ziwe na tarehe ya 2026-10-20, toa HC-0394',
    '✓ Tarehe ya invoice mpya: 2026-10-20.\n✓ HC-0394 imeachwa nje.',
  ],
  ['tarehe ya invoice iwe 2026-10-20 ila ya Kigali', undefined],
  ['invoice za tarehe 12/10/2026 ni za Kigali', undefined],
  ['statement ya invoice ya tarehe 20/10/2026', undefined],
  ['toa mstari 6', '✓ Mstari 6 haumo kwenye zitakazowekwa.'],
  ['ya Januari usiweke, gari haijapangwa', '✓ Haimo kwenye zitakazowekwa.'],
  ['hiyo claim ya 1,250 achana nayo, tutaongea nao', '✓ Haimo kwenye zitakazowekwa.'],
  ['toa 300,000 petty cash Tunduma, chai ya wageni', undefined],
  ['hiyo ya Moshi achana nayo', undefined],
  ['mstari 2 ya QT-0392 ni 3,500', undefined],
  // Of which, the list doesn't show.
  ['ya pili itoe', undefined],
  ['T 575 DRU iko wapi?', undefined],
  ['weka driver allowance 80,000 ya T 575 DRU leo, imelipwa petty cash Tunduma', undefined],
  ['Unda invoice QT-0392 mteja KOPEL lori T 575 DRU tarehe 2026-10-12 USD 3,700', undefined],
])('"%s" says of the list: %s', (words, told) => {
  // Null becomes undefined here, so undefined in the table means that the message wasn't taken as
  // an order at all. The cases share one draft, which works because saidOfInvoices copies leftOut
  // before adding to it.
  expect(saidOfInvoices(words, draft)?.told).toBe(told);
});

// A bare price names no line, so withTripNamed puts the truck in front: "bei ni 500" is read as "T
// 938 DBQ bei ni 500". It does so only if exactly one trip lacks a price and the message holds one
// amount and little else.
test('a price alone is that of the only trip that waits for one, in the currency of its line', () => {
  const [first, ...others] = draft.lines;
  // Having no place, this trip gets the line number 100,003: WITHOUT_PLACE plus its index after
  // the three invoices.
  const trip = { truckHint: 'T 938 DBQ', date: '2026-10-27', words: '27 Oct T 938 DBQ USD rate to be confirmed' };
  const waiting = { ...draft, lines: [...(first ? [{ ...first, unnumbered: [trip] }] : []), ...others] };
  const told = '✓ USD 500 · T 938 DBQ · 2026-10-27.';
  expect(['bei ni dola 500', 'bei ni 500'].map((words) => saidOfInvoices(words, waiting)?.told)).toEqual([told, told]);
  const bare = { ...draft, lines: [...(first ? [{ ...first, unnumbered: [{ ...trip, words: '' }] }] : []), ...others] };
  expect(saidOfInvoices('bei ni 500', bare)?.told).toBe(told);
  // While a dollar rate is being asked for, a lone figure must not become the trip's price. Any
  // defined askedRate turns the rewriting off, and null leaves 2,650 to whoever asked.
  expect(saidOfInvoices('2,650', { ...waiting, askedRate: 2600 })).toBeNull();
});

// Only touched lines that aren't in the books are told as waiting, by invoice number or, for a
// trip without one, by amount, truck and day. Words that touch no line change nothing.
test.each([
  ['HC-0394 ilikuwa safari ya Bujumbura', 'HC-0394 inasubiri'],
  ['T 575 DRU na T 249 DGQ POD ziko kwangu', 'QT-0392, USD 6,800 · T 249 DGQ · 2026-10-08 inasubiri'],
  ['dereva wao ni rafiki yangu', 'sijabadilisha kitu'],
])('"%s", which nobody understands, holds back no other line: %s', (words, told) => {
  // Only a part is compared, since the answer also quotes the message itself.
  expect(notHeard(words, draft).told).toContain(told);
});

// The new number may follow "ni" directly or come after "sio" and the old one. An amount, or the
// number of another invoice on the list, corrects nothing.
test.each([
  ['HC-0394 ni HC-0349, walikosea', '✓ HC-0394 ni HC-0349.'],
  ['weka zote. sio HC-0394, ni HC-0349', '✓ HC-0394 ni HC-0349.'],
  ['HC-0394 ni 3,900', undefined],
  ['HC-0394 ni sawa na HC-0339', undefined],
])('"%s" gives an invoice the number that their list should have', (words, told) => {
  expect(numberCorrected(words, draft)?.told).toBe(told);
});
