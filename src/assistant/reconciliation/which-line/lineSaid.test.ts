/*
 * Feeds chat sentences in Swahili and English to the readers that work on an uploaded bank
 * statement, and compares what they return with a command, a list of line numbers or part of an
 * answer. Nearly all tests share one draft, built from LINES by way of findings, and the numbers
 * they expect are positions in that list. A test that needs another state spreads the draft into a
 * new object, so none depends on what ran before it. Null or undefined in a table means that the
 * reader must keep out of it, which matters as much as the hits.
 */
import { saysWhatLineIs } from '@/assistant/reconciliation/line-fixes/readLineFix';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { sortedOf } from '@/assistant/reconciliation/several-lines/sortedLines';
import { toldOfLines } from '@/assistant/reconciliation/several-lines/toldOfLines';
import { tellByFacts, tellWhyMore } from '@/assistant/reconciliation/whole-statement/askedOfStatement';
import { withInvoiceOnStatement } from '@/assistant/reconciliation/whole-statement/invoiceOnStatement';
import { withoutNameOfStatement } from '@/assistant/reconciliation/whole-statement/nameOfStatement';
import {
  namesOnlyAccount,
  ordersAllOfAccount,
  ordersOnlyOne,
} from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { emptyAssistantSession } from '@/assistant/turn/session';
import { createTurn } from '@/assistant/turn/turn';
import { withThousandsMeant } from '@/assistant/uploads/which-line/shortAmounts';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { lineWantedBack, withLineSaid } from './lineSaid';
import { spoken, withChequeNamed } from './lineWords';
import { cameInFor } from './movedTold';
import { toldByRecords } from './toldByRecords';
import { askWhichLine } from './whichLine';

/**
 * The position gives the line number, from 1 to 8, and the sign tells money in (plus) from money
 * out (minus). Expected results count on this order: "za mwisho" means 7 and 8, "hizo nane" means
 * all of them, so even a line added at the end breaks cases. Several lines overlap: two fees of
 * 11,800, two payments of Mlima, two lines on 5 March.
 */
const LINES = [
  ['2026-03-02', 'INWARD RTGS MLIMA STEEL', 3_900_000],
  ['2026-03-02', 'SWIFT FEE 7712', -11_800],
  ['2026-03-03', 'INWARD RTGS MLIMA STEEL HL-0382', 2_200_000],
  ['2026-03-04', 'SWIFT FEE 7713', -11_800],
  ['2026-03-05', 'LUKU OFISI', -50_000],
  ['2026-03-05', 'MAJI SAFI SHOP', -36_000],
  ['2026-03-06', 'CHQ 000551 T105DYL', -70_000],
  ['2026-03-06', 'CASH DEP BY S. MUSHI', 2_500_000],
] as const;

// Null stands for words that come back unchanged. "850" grows to 850000 because CASH DEP has
// 850,000 and no line has 850 itself; "700" stays, since no line has 700,000 either.
test.each([
  ['iache hiyo 850 kwanza', 'iache hiyo 850000 kwanza'],
  ['leave that 36 out', 'leave that 36000 out'],
  // A plate, a day, a line's own amount, and what no line has
  ['ile ya T 229 DFC, 229', null],
  ['850 na ya tarehe 36', '850000 na ya tarehe 36'],
  ['hiyo 500', null],
  ['hiyo 700', null],
])('"%s" means thousands only where a single line has them', (said, meant) => {
  // FEE has exactly 500 while PARKING has 500,000, so "hiyo 500" already fits a line as it was
  // said and must not be turned into thousands.
  const amounts = { 'CASH DEP': 850_000, 'LUKU T229DFC': 229_000, MAJI: 36_000, FEE: 500, PARKING: 500_000 };
  const lines = Object.entries(amounts).map(([words, amount]) => ({ words, amount }));
  expect(withThousandsMeant(said, lines)).toBe(meant ?? said);
});

test('"haina gari" names no line that has the word "gari", and "vocha" the airtime', () => {
  const lines = ['UMENUNUA MUDA WA MAONGEZI', 'POSHO YA GARI T 229 DFC', 'MIZANI GARI T 619 DKW'].map((narration, at) =>
    spoken({ id: narration, number: at + 1, date: '2026-03-02', narration, debit: 10_000, credit: 0 }),
  );
  // One text can give several readings that name the same line, so they are flattened into a set:
  // only which lines are named counts, not how often.
  const named = linesNamedIn('vocha ni ya ofisi, haina gari', lines);
  expect(new Set(named.flatMap((each) => each.lines))).toEqual(new Set([1]));
});

const findings = LINES.map(([date, narration, amount], at) => ({
  ...({ status: 'unmatched_bank', note: '' } as const),
  ...(narration.includes('HL-') && { invoices: [] }),
  bankLine: {
    ...{ id: narration, number: at + 1, date, narration },
    ...{ debit: Math.max(0, -amount), credit: Math.max(0, amount) },
  },
}));
/**
 * Every finding is unmatched here, so all eight lines wait for an answer, and nothing is left out
 * or booked yet. The words "Pwani" and "Operations" in the label are what the tests about naming
 * the account compare with.
 */
const draft: BankReconDraft = {
  ...{ accountId: 'a', accountLabel: 'Benki ya Pwani · Operations', currency: 'TZS', fileName: 'march.pdf' },
  ...{ readOn: '2026-03-06', uploadedLines: findings.map(({ bankLine }) => bankLine), findings, said: {} },
  awaitingConfirmation: true,
};

// A command is "mstari", the numbers and what is said of them. "Fee zote ni bank charges" loses
// "zote" in ofAllSuch, "fee" then names 2 and 4, and they are joined by "na". Numbers keep the
// order of speech, so "maji na luku" gives 6 before 5. Two sentences about two lines become one
// command, also joined by "na".
test.each([
  ['mlima 3.9 hiyo ni HC-0193', 'mstari 1 ni HC-0193'],
  ['ile cash ya 50,000 ilikuwa tarehe 4 si 5', 'mstari 5 ilikuwa tarehe 4 si 5'],
  ['50,000 ya luku ni Ziwa Grain, invoice QT-0204', 'mstari 5 ni Ziwa Grain, invoice QT-0204'],
  ['fee zote ni bank charges', 'mstari 2 na 4 ni bank charges'],
  ['ile luku nayo ni ya T 105 DYL', 'mstari 5 ni ya T 105 DYL'],
  ['maji na luku ziache', 'mstari 6 na 5 ziache'],
  ['iondoe ile ya maji', 'mstari 6 iondoe'],
  ['ile 50,000 Elisha alichukua ya ofisi', 'mstari 5 Elisha alichukua ya ofisi'],
  ['luku sijui ni ya nini, iache kwanza', 'mstari 5 iache'],
  ['luku 50,000 haina jina, iache nitaenda bank', 'mstari 5 iache'],
  ["the luku one's date should be 4 march", 'mstari 5 date should be 4 march'],
  ['ya luku 50,000 iwe tarehe 4/3', 'mstari 5 iwe tarehe 4/3'],
  ['ile ya maji ililipwa na Dar', 'mstari 6 ililipwa na Dar'],
  ['luku ni umeme. maji ni ya kunywa', 'mstari 5 ni umeme na mstari 6 ni ya kunywa'],
  [
    'ile 50,000 ilienda Dar, ni umeme. na ile 36,000 ya maji ni ya kunywa',
    'mstari 5 ilienda Dar, ni umeme na mstari 6 ni ya kunywa',
  ],
  ['mstari 6 ni ya kunywa. 50,000 ni umeme', 'mstari 6 ni ya kunywa na mstari 5 ni umeme'],
  [
    'umeme 50,000 na 36,000 ya fundi ni za T 103 DQC, fundi aliziba pancha',
    'mstari 5 ni umeme ya T 103 DQC na mstari 6 ni fundi ya T 103 DQC, fundi aliziba pancha',
  ],
  ['50,000 na 36,000 iache kwanza', 'mstari 5 na 6 iache'],
  ['hii ni ya leo tu', null],
  ['luku ilitoka 4/3 na ya maji iwe tarehe 6/3', 'mstari 5 ilitoka 4/3 na mstari 6 iwe tarehe 6/3'],
  ['badilisha maelezo ya luku iwe umeme wa ofisi', 'mstari 5 maelezo umeme wa ofisi'],
  ['50,000 ya kibanda ni umeme wa mlinzi', 'mstari 5 ni umeme wa mlinzi'],
  ['maji ni ya HC-0361 na alilipa tarehe 3 machi', 'mstari 6 ni ya HC-0361 na alilipa tarehe 3 machi'],
  ['hiyo 50,000 ya jenereta usiipost, benki wanarudisha', 'mstari 5 iache'],
  ["leave out the luku, I'll ask the landlord first", 'mstari 5 iache'],
  ['cheque 551 ni kodi ya ofisi', 'mstari 7 ni kodi ya ofisi'],
  ['tuendelee na statement. ile ya luku ni umeme wa ofisi', 'mstari 5 ni umeme wa ofisi'],
  ['ile ya mlima ya 2.2m na ile 50,000 usiguse, wanaingiza wao', 'mstari 3 na 5 iache'],
  ['ile ya mlima ya 4m iache', 'mstari 1 iache'],
  // One word that only one line has is enough, unless another word is that of others.
  ['mkopo wa Mushi puuza, HR wameshaweka', 'mstari 8 iache'],
  ['mkopo wa Neema puuza, HR wameshaweka', null],
  ['fee ya Mushi puuza, HR wameshaweka', null],
  ['luku 50,000 puuza, maji wamekosea', 'mstari 5 puuza, maji wamekosea'],
  ['50,000 jioni ya tar 5/3/2026 ni umeme', 'mstari 5 ni umeme'],
  ['cash dep ya S. Mushi ni malipo ya Mlima Steel, HL-0377', 'mstari 8 ni malipo ya Mlima Steel, HL-0377'],
  // No line has the amount that shall be left out.
  ['3.9m ni uhamisho. mishahara 48m iache, HR wataingiza', null],
  ['ile swift fee 7712 ya dola 30 toa', null],
  // Nothing that is said of a line is passed over for what is said of another.
  ['the 50,000 is right, leave it and the 36,000', null],
  // Which of the two, only their user knows; and another order is none of theirs.
  ['ile ya mlima ni ya jana', null],
  ['toa 20000 petty cash dar ya maji', null],
  ['halafu toa 50,000 petty cash dar, chai ya wageni', null],
  ['fungua invoice za mlima', null],
  ['mlima wamelipa 5,000,000 leo', null],
  // What somebody did is no text for the books.
  ['mushi aliandika vibaya', null],
  ['alilipia vitu vya ofisi', null],
  ['benki yao tarehe 4/3/2026 ilikuwa na foleni mpaka nje', null],
])('"%s" is "%s"', (words, command) => {
  expect(withLineSaid(words, draft)).toBe(command);
});

test('what money came in for stands in front of whoever sold it, too', () => {
  const told = cameInFor('2,500,000 ya Mushi ni betri mbovu aliuza', draft);
  expect(told).toBe('mstari 8 ni betri mbovu aliuza');
});

test.each([
  ['bosi kasaini, weka na ya maji', 'rudisha mstari 6'],
  ['irudishe ya maji', 'rudisha mstari 6'],
  // Another line, and no order at all
  ['weka luku', null],
  ['weka zote', null],
  ['ya maji bosi hajasaini', null],
  ['ya maji usiweke', null],
])('where the water was left out, "%s" is "%s"', (words, command) => {
  // One filter runs twice: with true it keeps only the MAJI line, with false the seven others.
  // Each finding thus stands on exactly one side, as left out or as waiting.
  const [leftOut, waiting] = [true, false].map((isOut) =>
    findings.filter(({ bankLine }) => bankLine.narration.startsWith('MAJI') === isOut),
  );
  // "Weka luku" gives null because luku is among the waiting lines: booking one of those is an
  // ordinary order and brings nothing back.
  expect(lineWantedBack(words, { ...draft, findings: waiting ?? [], leftOut })).toBe(command);
});

test.each([
  ['ile hela aliyoleta Mushi keshi ni ya Mlima', [8]],
  ['Mushi analipia Mlima, HL-0377', [8]],
  ['mlima wamelipa 5,000,000 leo', undefined],
  ['fee imetoka, hii ndo statement', undefined],
  ['imekuja barua ya swift, sijui tufanyeje', undefined],
  ['fee imeanza kutoka', undefined],
  ['hii ni ya fee ya swift', undefined],
  // Days tell which statement it is, until something is said of them.
  ['operations, 4 na 5 machi', undefined],
  ['statement for the week of 2 march', undefined],
  ['ile ya 5 machi ilikuwa na makosa', [5, 6]],
  ['fee zilikuwa za Mizani', [2, 4]],
  ['lipa Mushi 20,000, maelezo ni ya maji', undefined],
])('"%s" is said of lines that wait for more: %p', (words, lines) => {
  // Only the lines are compared, so the wording of the question can change without breaking these
  // cases.
  expect(askWhichLine(words, draft)?.lines).toEqual(lines);
});

// "Operations" stands in both sentences, so it can't decide alone: "Pwani" is in the label of the
// draft, "Kilimo" isn't and points to some other account.
test.each([
  ['hii ni operations ya Pwani', true],
  ['hii ni operations ya Kilimo', false],
])('"%s" only names the account of the statement: %s', (words, isOnlyThat) => {
  expect(namesOnlyAccount(words, draft)).toBe(isOnlyThat);
});

// In the result, "now" is a list or 'all', and "later" holds the exceptions to it. "Told" has
// commands about single lines, and "unknown" the clauses that weren't understood. With "ya twiga
// ngoja" now is 'all' although unknown isn't empty, so whoever uses the result has to look at
// both. A count must fit too: "hizo nane" matches the eight lines, "hizo nne" doesn't.
test.each([
  ['weka 1 na 3, fee subiri', { now: [1, 3], later: [2, 4], told: [], unknown: [] }],
  ['luku na maji weka, fee bado', { now: [5, 6], later: [2, 4], told: [], unknown: [] }],
  ['zote sawa ila ya luku ngoja', { now: 'all', later: [5], told: [], unknown: [] }],
  ['weka zote moja kwa moja, ila ya luku subiri', { now: 'all', later: [5], told: [], unknown: [] }],
  ['book 1, 2 and 4, not yet the third', { now: [1, 2, 4], later: [3], told: [], unknown: [] }],
  ['ya twiga ngoja, nyingine zote weka', { now: 'all', later: [], told: [], unknown: ['ya twiga ngoja'] }],
  [
    'luku ilikuwa 4 machi, na fee ngoja, zingine weka',
    { now: 'all', later: [2, 4], told: ['mstari 5 ilikuwa 4 machi'], unknown: [] },
  ],
  ['mstari 5 subiri kwanza', { now: [], later: [5], told: [], unknown: [] }],
  [
    'hiyo ya luku siijui, nitauliza kesho. linganisha salio kwa zingine',
    { now: 'all', later: [5], told: [], unknown: [] },
  ],
  ['maji sijui ni ya nani, post the rest', { now: 'all', later: [6], told: [], unknown: [] }],
  ['post the luku only, not the fees', { now: [5], later: [2, 4], told: [], unknown: [] }],
  ['zipost zote pamoja na fee', { now: 'all', later: [], told: [], unknown: [] }],
  ['weka luku na zingine zote', { now: 'all', later: [], told: [], unknown: [] }],
  ['weka luku na maji, sio fee', { now: [5, 6], later: [2, 4], told: [], unknown: [] }],
  ['zote ni sawa isipokuwa mstari 2 na mstari 4', { now: 'all', later: [2, 4], told: [], unknown: [] }],
  ['post zote kasoro T 105 DYL', { now: 'all', later: [7], told: [], unknown: [] }],
  ['hizo mbili za mwisho bado, nyingine ziingize', { now: 'all', later: [7, 8], told: [], unknown: [] }],
  ['weka tatu za kwanza tu', { now: [1, 2, 3], later: [], told: [], unknown: [] }],
  ['poa, ingiza hizo nane', { now: [1, 2, 3, 4, 5, 6, 7, 8], later: [], told: [], unknown: [] }],
  ['ingiza ya nne tu', { now: [4], later: [], told: [], unknown: [] }],
  ['post zote, ya mwisho nitaangalia kesho', { now: 'all', later: [8], told: [], unknown: [] }],
  // What nobody understands books nothing.
  ['ingiza hizo nne', { now: [], later: [], told: [], unknown: ['ingiza hizo nne'] }],
  ['post zote nikishaongea na mkuu', { now: [], later: [], told: [], unknown: ['post zote nikishaongea na mkuu'] }],
  // What is only postponed, or told of other money, sorts none of them.
  ['subiri, kwanza toa 120,000 petty cash ya maji ya kunywa', null],
  ['luku bado haijawekwa, weka', null],
])('"%s" books some now and others later', (words, sorted) => {
  // Null is not the same as a result with four empty parts: null says that the words sort no
  // lines, while "unknown" says that they tried to and weren't understood.
  expect(sortedOf(words, draft)).toEqual(sorted);
});

// Only a name of this statement or its account may be dropped. Mlima is a payer on some of its
// lines, so "post zote za Mlima" must keep the name, or an order for a few lines would become one
// for all of them.
test.each([
  ['post zote za statement hii', 'post zote'],
  ['post zote za kwenye statement', 'post zote'],
  ['post zote za kwenye kitabu hicho', 'post zote'],
  ['zipost zilizobaki za Pwani isipokuwa luku', 'zipost zilizobaki isipokuwa luku'],
  ['haya sasa post statement yote', 'haya sasa post yote'],
  ['tuma statement yote kwa mail', 'tuma statement yote kwa mail'],
  ['post zote za Mlima', 'post zote za Mlima'],
  ['sasa zile za benki post zote', 'sasa post zote'],
  ['zile za Mlima post zote', 'zile za Mlima post zote'],
  ['post zote za bank charges', 'post zote charges'],
])('"%s", said of this statement, is "%s"', (words, order) => {
  // This reader takes the whole session and finds the draft in it, unlike most readers here, which
  // get the draft itself.
  expect(withoutNameOfStatement(words, { ...emptyAssistantSession(), bankReconDraft: draft })).toBe(order);
});

/** Books have these already. */
test.each([
  ['nimetoa cash 2,500,000 petty cash dar, usafi', undefined],
  ['2,500,000 ya dharura puuza', /Mstari 8/],
])('"%s" is told of a settled line: %s', (words, told) => {
  const message = askWhichLine(words, { ...draft, findings: [] })?.message;
  // A missing message needs its own branch, since toMatch accepts only strings.
  if (told) expect(message).toMatch(told);
  else expect(message).toBeUndefined();
});

// Both the verb and the account have to fit: "fungua" fails with the right bank, and "petty cash"
// fails with the right verb.
test.each([
  ['ok. ingiza zote za benki ya pwani', true],
  ['fungua zote za benki ya pwani', false],
  ['ingiza zote za petty cash', false],
])('"%s" orders all of this account: %s', (words, isOrder) => {
  expect(ordersAllOfAccount(words, draft)).toBe(isOrder);
});

// "Weka hiyo" is clear only while a single line is lacking; with two it could mean either. "Iweke
// petty cash" says where the money belongs, so it is no plain order to book.
test.each([
  ['iweke basi', 1, true],
  ['ok record that one', 1, true],
  ['weka hiyo', 2, false],
  ['iweke petty cash', 1, false],
])('"%s", where the books lack %d lines, orders the only one: %s', (words, count, isOrder) => {
  expect(ordersOnlyOne(words, { ...draft, findings: findings.slice(0, count) })).toBe(isOrder);
});

// Both candidates share the name Nuru, so only the town decides. "Si Isaka" rules one out rather
// than naming a second, while the last row gives a different order for each and must stay
// unanswered.
test.each([
  ['nuru ya tunduma', 'mstari 1 ni ya Nuru Petroleum Tunduma'],
  ['Nuru Petroleum hapo ni kituo cha Tunduma si Isaka', 'mstari 1 ni ya Nuru Petroleum Tunduma'],
  ['ya Nuru iache, ya Tunduma weka', null],
])('"%s" answers which of two stations got the money', (words, order) => {
  // The question that was asked lives in the note of the finding, and both full names in the
  // answers come from there: LINES has no Nuru at all.
  const note = 'NURU 5,200,000 — ni ya supplier gani: Nuru Petroleum Tunduma au Nuru Petroleum Isaka?';
  // Copies the first finding with the note and leaves the shared one as it was, since later tests
  // use the same findings.
  const asked = findings.map((finding, at) => (at === 0 ? { ...finding, note } : finding));
  expect(toldByRecords(words, { ...draft, findings: asked })).toBe(order);
});

test.each([
  ['one deposit, two invoices: HL-0321 and HL-0370', 'mstari 1 ni malipo ya invoice HL-0370 na HL-0321'],
  ['hl370 ndo imelipwa', 'mstari 1 ni malipo ya invoice HL-0370'],
  // Each gets another part of it: that is read clause by clause.
  ['3m HL-0321 na 900,000 HL-0370', null],
  ['hl0382 imelipwa na 2,500,000', 'mstari 8 ni malipo ya invoice HL-0382'],
  ['hl0382 ya 2,500,000 bado haijalipwa', null],
  [
    '1,500,000 ni ya hl0382 na 1,000,000 ya HL-0370',
    'mstari 8 ni malipo ya 1,500,000 ni ya HL-0382 na 1,000,000 ya HL-0370',
  ],
  ['cheque 551 -> petty cash Tunduma', 'mstari 7 ilienda petty cash Tunduma'],
  ['hiyo luku ya Mbeya peleka petty cash Dar', 'mstari 5 ilienda petty cash Dar'],
  ['cheque 551 iliwekwa kwenye droo ya Tunduma', 'mstari 7 ilienda petty cash Tunduma'],
  ['ile 70,000 nimeiweka kwenye droo, bado ni petty cash hiyo hiyo', 'mstari 7 bado iko mkononi'],
  ['70,000 ilitoka petty cash Tunduma', null],
  ['dereva wa T 632 DFU aliishiwa mafuta, tukalipa 50,000 ya dizeli', 'mstari 5 ni dizeli ya T 632 DFU'],
])('records tell of which line "%s" is said', (words, order) => {
  const asked = findings.map((finding, at) => (at === 0 ? { ...finding, note: 'HL-0370, HL-0321?' } : finding));
  expect(toldByRecords(words, { ...draft, findings: asked })).toBe(order);
});

test.each([
  ['50,000 ni umeme wa ofisi, na hundi 551 ilienda Dar', ['mstari 5 ni umeme wa ofisi', 'mstari 7 ilienda Dar'], []],
  [
    'HL-0382 imelipwa na ile 2,200,000, na HL-0370 imelipwa na ile 2,500,000',
    ['mstari 3 ni malipo ya invoice HL-0382', 'mstari 8 ni malipo ya invoice HL-0370'],
    [],
  ],
  ['hundi 551 dereva alipiga simu jana, 50,000 ni umeme', ['mstari 5 ni umeme'], [7]],
  ['hundi 551 ni ya ofisi na alichukua Neema', null, null],
])('what "%s" tells is heard of each line, or keeps it back', (words, commands, unheard) => {
  // "Hundi 551" has to reach CHQ 000551, so the words pass through withChequeNamed before they are
  // read.
  const told = toldOfLines(withChequeNamed(words), draft);
  // Turning undefined into null lets one comparison cover both parts, and keeps an empty unheard
  // list apart from no result.
  expect([told?.commands ?? null, told?.unheard ?? null]).toEqual([commands, unheard]);
});

// No draft is passed, so the words alone decide. An order to pay somebody is no answer, even when
// it has an invoice number as the first row does.
test.each([
  ['ni malipo ya QT-0373', true],
  ['bank charge', true],
  ['before we post, pay Gurudumu their SO-0120 from the same account', false],
  ['kabla ya hapo, lipa Gurudumu SO-0120', false],
])('"%s" answers what the line is that was asked about: %s', (words, isAnswer) => {
  expect(saysWhatLineIs(words)).toBe(isAnswer);
});

// A reason is due only where an invoice explains the sum and the question is about its size. Luku
// has no invoice, and "imechelewa" asks about lateness.
test.each([
  ['ya mlima ya 2.2m mbona inazidi invoice yao?', 'HL-0382: 1,864,407 + VAT 335,593 = 2,200,000'],
  ['why is HL-0382 more than we billed', 'HL-0382: 1,864,407 + VAT 335,593 = 2,200,000'],
  ['mbona luku ni kubwa?', null],
  ['ya mlima ya 2.2m mbona imechelewa?', null],
])('"%s" is told why more came than the invoice has', (words, told) => {
  // The invoice has 1,864,407 without VAT, and 335,593 on top makes the 2,200,000 received. That
  // is why more came than is owed.
  const invoice = { ...{ id: 'i', number: 'HL-0382', party: 'Mlima Steel', amount: 1_864_407 }, hasVat: true as const };
  const paid = draft.findings.map((finding) =>
    finding.invoices ? { ...finding, invoices: [{ ...invoice, received: 2_200_000, owed: 1_864_407 }] } : finding,
  );
  // The explanation stands in the second line of the reply, index 1. No reply at all ends up as
  // null.
  expect(tellWhyMore(words, { ...draft, findings: paid })?.split('\n')[1] ?? null).toBe(told);
});

test.each([
  ['does Mlima still owe us that invoice?', 'does Mlima still owe us HL-0382?'],
  ['invoice hiyo imelipwa yote?', 'HL-0382 imelipwa yote?'],
  ['does Baobab still owe us that invoice?', 'does Baobab still owe us that invoice?'],
])('"%s", while a statement lies open, is "%s"', (words, asked) => {
  expect(withInvoiceOnStatement(words, { ...emptyAssistantSession(), bankReconDraft: draft })).toBe(asked);
});

test.each([
  ['kabla ya kupost, nani wametulipa?', 3],
  ['which customers paid us?', 3],
  ['tumelipwa na nani tarehe 3/3?', 1],
  ['who has paid Gurudumu Tyres?', null],
  ['the 2.2m from Mlima is for which invoice?', 1],
])('right below a statement, "%s" is answered with %s of its lines', (words, count) => {
  const session = { ...emptyAssistantSession(), bankReconDraft: draft };
  const told = tellByFacts(createTurn(words, session, { token: null, role: 'Accountant', showAllModules: false }));
  // Lines are counted by their bullets. Null therefore covers both no answer and an answer without
  // any bullet.
  expect(told?.match(/•/g)?.length ?? null).toBe(count);
});

// The last finding, the deposit by Mushi, moves from findings to leftOut. Leaving a line out books
// nothing, so a question about payers has to mention it still.
test('a line that was left out is told as one that the books lack', () => {
  const leftOut = draft.findings.slice(-1);
  const bankReconDraft = { ...draft, findings: draft.findings.slice(0, -1), leftOut };
  const session = { ...emptyAssistantSession(), bankReconDraft };
  const turn = createTurn('which customers paid us?', session, {
    token: null,
    role: 'Accountant',
    showAllModules: false,
  });
  // The dot doesn't match a line break, so the remark must stand in the same line as the
  // narration, not just somewhere in the reply.
  expect(tellByFacts(turn)).toMatch(/CASH DEP BY S. MUSHI.* haipo kwenye mfumo/);
});

// The first two rows speak of "this account", which is the one of the open statement. The third
// names a payroll account, of which the draft knows nothing.
test.each([
  ['si tulifunga hii akaunti?', /^Ndiyo/],
  ["wasn't this account closed?", /^Ndiyo/],
  ['akaunti ya mishahara imefungwa?', null],
])('"%s" asks whether the company has closed the account', (words, answer) => {
  // "As const" keeps the type at true; in a plain object literal it would widen to boolean.
  const session = { ...emptyAssistantSession(), bankReconDraft: { ...draft, isClosed: true as const } };
  const told = tellByFacts(createTurn(words, session, { token: null, role: 'Accountant', showAllModules: false }));
  // Only the start of the answer is fixed, and it is "Ndiyo" for the English question too. The
  // other branch wants null itself: toBeNull fails on undefined.
  if (answer) expect(told).toMatch(answer);
  else expect(told).toBeNull();
});
