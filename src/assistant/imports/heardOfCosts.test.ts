/*
 * Pins down how loose replies about costs, mostly Swahili with some English, are reduced to words
 * that the import can act on. Most tables run a phrase through one reader against the same small
 * import, a parking cost of 250,000 with a fee of 3,500, and compare the words left over, the
 * changed line or the rate found. Tests that need another supplier, currency or payer copy that
 * import and change the copy. Phrases that differ by a word or two often stand together with
 * opposite results, so a wider pattern that breaks its neighbour shows up here.
 */
import { rateFor } from '@/assistant/imports/amounts/exchangedLines';
import { withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { ratesApart } from '@/assistant/reading/amounts-days/foreignRate';
import { heardOfCosts } from './heardOfCosts';
import type { ExpenseImportSession } from './importTypes';
import { withoutReceivedFrom } from './unheard/soAlready';

/**
 * The words of a till are its label in lower case, split at spaces, so "dar" and "tunduma" are
 * what tells the two apart.
 */
const tills = ['Petty cash Dar es Salaam', 'Petty cash Tunduma'].map((label) => ({
  id: label,
  label,
  isCash: true,
  words: label.toLowerCase().split(' '),
}));
/**
 * The place in the description matters: "petty cash ya huko huko" names no town, and Tunduma can
 * only come from here.
 */
const file = { description: 'parking Tunduma', truckHint: 'T 103 DQC', total: 250_000, bankFee: 3500 };
const row = {
  file,
  expenseTypeLabel: 'Parking',
  supplierId: '1',
  supplierLabel: 'Rusumo Border Services',
  status: 'not_posted',
};
/**
 * Builds a new import on each call. `more` overrides fields of the file only, so what belongs to
 * the line itself, such as its supplier or `paidBy`, is changed by the tests on the rows. The cast
 * is needed because just the fields used here are filled in.
 */
const costs = (more = {}) =>
  ({
    rows: [{ ...row, file: { ...file, ...more } }],
    payers: tills,
    credits: ['2026-12-26 float ZMW 6,000'],
  }) as unknown as ExpenseImportSession;

// Each case has the typed words, the words as heard and the fee that stays on the line. Where
// nothing is left to carry out, POST_ALL stands in, so the user gets on with the review. Figures
// decide some cases: "float 6000" matches the credit of 6,000 and its clause is dropped, while
// "hiyo 6000 ni parking, iache" stays whole. "Sio 300" goes when 250 is confirmed, but "sio 250,
// ni 300" is a correction and must stay.
test.each([
  ['petty cash ya huko huko', 'Petty cash Tunduma', 3500],
  ['simu ya Dar, petty cash ya huko', 'simu ya Dar, Petty cash Dar es Salaam', 3500],
  ['imetoka cash ya ofisi ya pale', 'imetoka Petty cash Tunduma', 3500],
  ['zimefungwa kwenye gari, sio za store', 'zimefungwa kwenye gari', 3500],
  ['hazikwenda stoo', POST_ALL, 3500],
  ['petty cash dar. hiyo float 6000 ilishaandikwa, iache. ni parking', 'petty cash dar. ni parking', 3500],
  ['ile 2m wanayosema wamepokea iache, nitauliza benki kesho', POST_ALL, 3500],
  ['andika hizo mpya za magari, petty cash dar', 'andika hizo mpya, petty cash dar', 3500],
  ['petty cash dar. hiyo 6000 ni parking, iache', 'petty cash dar. hiyo 6000 ni parking, iache', 3500],
  ['petty cash dar, makato sio yetu', 'petty cash dar', undefined],
  ['petty cash dar, ada aachie', 'petty cash dar', undefined],
  ['petty cash dar, makato hayatuhusu', 'petty cash dar', undefined],
  ['hicho kituo hatuna, acha bila supplier', 'hicho kituo hatuna, acha bila supplier', 3500],
  ['petty cash dar, usibadilishe bei', 'petty cash dar', 3500],
  ['hiyo 250 ndio yenyewe, sio 300 aliyopewa dereva', 'hiyo 250 ndio yenyewe', 3500],
  ['sio 250, ni 300', 'sio 250, ni 300', 3500],
  ['the pump receipt says the same', POST_ALL, 3500],
  ['chenji 7,200 amerudisha', POST_ALL, 3500],
  ['petty cash dar, hiyo 250 tu', 'petty cash dar, hiyo 250 tu', undefined],
  ['petty cash dar', 'petty cash dar', 3500],
  ['dereva alilipa mfukoni kwake, tutamrudishia ijumaa', 'bado hatujalipa', 3500],
  ["ni parking, driver paid with his own money, we'll refund him", 'ni parking, bado hatujalipa', 3500],
  ['dereva alilipa mfukoni kwake, hatumrudishii', 'dereva alilipa mfukoni kwake, hatumrudishii', 3500],
  ['petty cash dar imemrudishia, alitoa hela yake', 'petty cash dar imemrudishia, alitoa hela yake', 3500],
])('"%s" is heard as "%s", with a fee of %s', (typed, words, bankFee) => {
  const heard = heardOfCosts(typed, costs());
  expect([heard.words, heard.open.rows[0]?.file.bankFee]).toEqual([words, bankFee]);
});

// The first phrase also stands in the table above, where it is kept because the line has a
// supplier to take off. Without one, leaving it blank changes nothing, so the words fall away.
test.each([
  ['hicho kituo hatuna, acha bila supplier', POST_ALL],
  ["we don't have that station, leave it blank", POST_ALL],
  ['supplier hayupo kwenye mfumo, petty cash dar', 'petty cash dar'],
  ['kituo hakina risiti', 'kituo hakina risiti'],
])('of a cost that nobody has sold, "%s" is heard as "%s"', (typed, words) => {
  const { rows, ...open } = costs();
  const ofNobody = rows.map((each) => ({ ...each, supplierId: '' }));
  expect(heardOfCosts(typed, { ...open, rows: ofNobody }).words).toBe(words);
});

// Who paid is what counts: an agent who paid draws on the supplier's funds, an agent who was paid
// doesn't. The import has a single supplier, without which the words would come back unchanged in
// every case.
test.each([
  ['wakala wetu wa rusumo kalipa', true],
  ['the agent paid it for us', true],
  ['wakala amelipwa', false],
  ['amelipa wakala, tutamlipa baadaye', false],
  ['dereva kalipa', false],
])('"%s" takes the cost off what its supplier holds: %s', (words, isTaken) => {
  // Only whether the words were rewritten is compared, not what they became.
  expect(withOwnFunds(words, costs()) !== words).toBe(isTaken);
});

// A rate is shillings for one unit of the line's currency, whichever way round it is told.
// "Faranga 1.25 ni shilingi moja" gives 1 / 1.25 = 0.8, and "1,180 kwa 10" gives 118. Numbers that
// count tonnes, hours, lorries or days, totals, and the price of another currency than the line's
// must give no rate.
test.each([
  ['MWK', 'moja ni 1.5 ya kwetu', 1.5],
  ['MWK', '1.5 kwa kila kwacha', 1.5],
  ['MWK', 'walibadilisha kwa 1.5', 1.5],
  ['MWK', 'sijui rate... tumia 1.45', 1.45],
  ['MWK', 'nadhani ilikuwa 1.5 hivi', 1.5],
  ['MWK', 'kwacha moja shilingi moja na nusu', 1.5],
  ['MWK', 'one point six shillings each', 1.6],
  ['MWK', 'ilikuwa 1.5m', undefined],
  ['MWK', 'mzigo ulikuwa tani 1.5', undefined],
  ['MWK', 'saa 1.5 tulisubiri', undefined],
  ['CDF', '1 TZS ni 1.25 CDF', 0.8],
  ['CDF', 'faranga 1.25 ni shilingi moja', 0.8],
  ['CDF', 'za faranga gawanya kwa 1.25', 0.8],
  ['CDF', 'za faranga zigawanye kwa malori 2', undefined],
  ['CDF', 'faranga 1 ni shilingi 1.25', 1.25],
  ['CDF', 'franc ya congo piga shilingi moja', 1],
  ['CDF', 'faranga 1000 ni kama 1,150 ya kwetu', 1.15],
  ['ZMW', 'dereva alipata 1,180 kwa 10', 118],
  ['ZMW', 'rate kama 118 hivi', 118],
  ['CDF', 'ni faranga 65,000', undefined],
  ['CDF', 'sio 56,000 ni 65,000', undefined],
  ['MWK', 'dola moja ni 2600', undefined],
  ['MWK', 'jumla moja ni 200000', undefined],
  ['USD', 'moja ni 2650 ya kwetu', 2650],
  ['USD', 'siku moja ni 2650', undefined],
  ['USD', 'mstari 1 lori T 876 DGX', undefined],
])('of a line in %s, "%s" tells the rate %s', (currency, words, rate) => {
  // Finding no rate gives undefined, which is what the cases without one expect.
  expect(rateFor(words, costs({ currency, total: 148_500 }))?.rate).toBe(rate);
});

// Several rates are split into one phrase for each currency, even without "na" between them, and
// "fc" comes out as CDF. A single rate between two currencies must stay in one piece, or neither
// half would tell it.
test.each([
  ['kwacha ni 110 na dola ni 2600 na fc ni 1', ['kwacha ni 110', 'dola ni 2600', 'CDF ni 1']],
  ['tumia faranga 1 dola 2650', ['tumia faranga 1', 'dola 2650']],
  ['faranga 1,450 kwa dola 1', ['faranga 1,450 kwa dola 1']],
  ['1,450 francs to the dollar', ['1,450 francs to the dollar']],
])('"%s" has the rates %j', (words, rates) => {
  expect(ratesApart(words)).toEqual(rates);
});

// A petty cash without a town is taken to be the till that paid the costs above; a town that was
// typed wins over it.
test.each([
  ['the wiring was petty cash too', 'the wiring was Petty cash Tunduma too'],
  ['the wiring was petty cash dar', 'the wiring was petty cash dar'],
])('below costs that the till of Tunduma has paid, "%s" is heard as "%s"', (typed, words) => {
  const open = costs();
  const rows = open.rows.map((line) => ({ ...line, paidBy: tills[1] }));
  expect(heardOfCosts(typed, { ...open, rows }).words).toBe(words);
});

// Naming both tills only repeats what the lines say, so it is dropped and the rest is kept. Naming
// one of them stays, as it would change the line that the other paid.
test.each([
  ['cash book ya dar na tunduma', POST_ALL],
  ['petty cash dar and tunduma, parking ni 18,000', 'parking ni 18,000'],
  ['petty cash dar', 'petty cash dar'],
])('below costs that two tills have paid, "%s" is heard as "%s"', (typed, words) => {
  const open = costs();
  // The same line comes twice, once paid by each till.
  const rows = tills.flatMap((paidBy) => open.rows.map((line) => ({ ...line, paidBy })));
  expect(heardOfCosts(typed, { ...open, rows }).words).toBe(words);
});

// The day moves out of the words into `paidDay` on the line, so it isn't left there to be read as
// a figure or as the day of the cost.
test('the day on which a bill was paid is none of its cost', () => {
  const { open, words } = heardOfCosts('tuliwalipa tarehe 2025-01-05', costs({ expenseDate: '2025-01-03' }));
  expect([open.rows[0]?.paidDay?.day, words]).toEqual(['2025-01-05', 'tuliwalipa']);
});

// From the mention of money received onwards, "imetoka petty cash dar" tells where that money came
// from, not what paid the costs, so it is cut. The same words without such a mention are about the
// costs and stay.
test.each([
  ['cash ya Tunduma, iliyopokelewa tarehe 30 imetoka petty cash dar', 'cash ya Tunduma'],
  ['zimetoka petty cash dar', 'zimetoka petty cash dar'],
])('of "%s", "%s" is said of costs beside money that came in', (said, told) => {
  expect(withoutReceivedFrom(said, costs())).toBe(told);
});
