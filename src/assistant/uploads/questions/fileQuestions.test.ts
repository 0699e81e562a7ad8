/*
 * Pins down what tellOfFile replies about an open file, and when it must give null. Each fixture
 * is a file of another sort: a statement of invoices, an account, fuel lists, a trip's cash and
 * invoices partly paid. Tables of questions run against them, with patterns that check counts,
 * sums and listed lines. The null tables matter as much, since they hold questions that look close
 * to the file but ask for something else.
 */
import { tellOfFile } from './fileQuestions';

/**
 * Two currencies and one negative amount, so sums must keep them apart: TZS 700 + USD 50 in, TZS
 * 200 out. NF-75 is under notListed and not among the entries; it is the answer to what their list
 * lacks, while NF-73 and NF-74 are what the books lack.
 */
const file = {
  title: 'statement ya Jengo Cement Works',
  balances: { opening: 'TZS 200', closing: 'TZS 900' },
  notListed: [{ name: 'NF-75', amount: 60, currency: 'USD' }],
  entries: [
    {
      name: 'NF-72',
      isNumber: true,
      truck: 'T 123 ABC',
      day: '2026-10-02',
      amount: 700,
      currency: 'TZS',
      isInBooks: true,
    },
    { name: 'NF-73', isNumber: true, truck: 'T 124 ABC', amount: -200, currency: 'TZS', isInBooks: false },
    {
      name: 'NF-74',
      isNumber: true,
      line: 3,
      truck: 'T 125 ABC',
      trailer: 'T 900 ELB',
      amount: 50,
      currency: 'USD',
      isInBooks: false,
    },
  ],
};

// The sum depends on the form of the reply. A total tells the sides apart (TZS 700, and TZS 200
// out), while the answer to "ni tatu, sivyo?" adds sizes without their signs: 700 + 200 = TZS 900.
// A truck that isn't in the file still gets a reply, not null.
test.each([
  ['NF-72 ni ya lori gani?', /NF-72 · TZS 700 · T 123 ABC/],
  ['jumla ya statement ni ngapi?', /mistari 3, jumla TZS 700 \+ USD 50, zilizotoka TZS 200/],
  ['zile za dola ni ngapi jumla?', /mistari 1, jumla USD 50\./],
  ['zipi ziko kwa shilingi?', /mistari 2, jumla TZS 700/],
  ['ni zipi hazijapost?', /mistari 2 ambazo hazipo[\s\S]*NF-73[\s\S]*NF-74/],
  ['za Jengo zimebaki ngapi?', /mistari 2 ambazo hazipo/],
  ['zimeingia ngapi kwenye faili?', /mistari 2 zilizoingia, jumla TZS 700 \+ USD 50/],
  ['T124ABC ipo kwenye statement?', /NF-73/],
  ['jumla ya T 123 ABC ni ngapi hapo?', /NF-72 · TZS 700/],
  ["zile 'nf' ni tatu, sivyo?", /^Ndiyo, ni 3[\s\S]*Jumla: TZS 900 \+ USD 50/],
  ['mstari 3 hiyo T 900 ELB ni gari gani?', /^.*\n• NF-74 .*trela lake ni T 900 ELB/],
  ['ya T 123 ABC ilishaingizwa au bdo?', /^Tayari ipo kwenye mfumo:\n• NF-72/],
  ['T 125 ABC bado hatujawapa invoice, si ndio?', /^Bado, haipo kwenye mfumo:\n• NF-74/],
  ['hizi safari zina invoice tayari?', /^Kwenye mfumo ipo 1 kati ya 3/],
  ['ipi haina tarehe?', /:\n• NF-73.*\n• NF-74/],
  ['which one has no truck?', /: hakuna\.$/],
  ['T999ZZZ ipo kwenye statement?', /haipo kwenye statement/],
  ['does their list agree with ours?', /: 3\.\n[\s\S]*NF-73[\s\S]*NF-74[\s\S]*NF-75/],
  ['so which one do they not have?', /: 1\.\n• NF-75/],
  ['which open invoice of ours is missing on their list?', /: 1\.\n• NF-75/],
  ['invoice gani wameisahau?', /: 1\.\n• NF-75/],
  ['salio la mwisho la statement ni ngapi?', /: TZS 900\.$/],
  ['what was the opening balance?', /: TZS 200\.$/],
  ['naomba kujua tarehe 2 imefika ngapi humu', /mistari 1, jumla TZS 700/],
  ['Before I book anything, tell me the total for T 123 ABC on this list.', /mistari 1, jumla TZS 700/],
  ['ngapi kati ya hizi ziko kwenye vitabu?', /mistari 1 ambazo zipo kwenye mfumo/],
])('"%s" is answered from the file', (words, answer) => {
  expect(tellOfFile(words, file)).toMatch(answer);
});

/**
 * Came in: 300 + 70 = 370. Went out: 50 + 40 + 60 + 10 = 160. The two salaries say "mishahara" in
 * words alone, so a question about salaries can't be met from name.
 */
const account = {
  title: 'statement ya Operations',
  isOfAccount: true as const,
  isSpokenOf: true,
  entries: [
    { name: 'TRF MLIMA STEEL', amount: 300, currency: 'USD' },
    { name: 'TRF JENGO CEMENT', amount: 70, currency: 'USD' },
    { name: 'TRF MLIMA STEEL REFUND', amount: -50, currency: 'USD' },
    { name: 'SAL GRACE', words: 'mishahara', amount: -40, currency: 'USD' },
    { name: 'SAL PETER', words: 'mishahara', amount: -60, currency: 'USD' },
    { name: 'PAYE DEC', amount: -10, currency: 'USD' },
  ],
};
// Whoever "paid" sent money in, so the missing lines that went out mustn't be listed.
test.each(['nani amelipa ambaye hatujamwandika?', 'who paid that we have not recorded?'])(
  '"%s" asks an account for money that came in',
  (words) => {
    // Just the first line is in the books. Five are missing, but four of them are negative, which
    // leaves the 70.
    const entries = account.entries.map((entry, at) => ({ ...entry, isInBooks: at === 0 }));
    expect(tellOfFile(words, { ...account, entries })).toMatch(/mistari 1 ambazo hazipo[\s\S]*JENGO/);
  },
);

/**
 * T 123 ABC has two fills and a parking fee: 250 + 300 = 550 litres for 700 + 900 = 1,600, and 20
 * when fuel is left out.
 */
const fuel = {
  title: 'orodha ya Pwani',
  entries: [
    { name: 'Diesel', truck: 'T 123 ABC', litres: 250, amount: 700, currency: 'TZS' },
    { name: 'Diesel', truck: 'T 123 ABC', litres: 300, amount: 900, currency: 'TZS' },
    { name: 'Parking', truck: 'T 123 ABC', amount: 20, currency: 'TZS' },
    { name: 'Diesel', truck: 'T 124 ABC', litres: 100, amount: 300, currency: 'TZS' },
  ],
};
/**
 * The kwacha lines carry their worth in shillings. With the left-out line set aside, the whole is
 * 20,000 + 51,750 = 71,750; its 23,000 mustn't slip in.
 */
const trip = {
  title: 'Ndola trip cash.xlsx',
  isSpokenOf: false,
  entries: [
    { name: 'Parking', amount: 20_000, currency: 'TZS' },
    { name: 'Road toll', amount: 450, currency: 'ZMW', shillings: 51_750 },
    { name: 'Tyre patch', amount: 200, currency: 'ZMW', shillings: 23_000, isLeftOut: true },
  ],
};
/**
 * Paid is amount less owed: 400 in TZS, and 30 + 90 = 120 in USD. NF-74 owes 0, so it counts as
 * paid and not among the unpaid.
 */
const invoices = {
  title: 'statement ya Jengo Cement Works',
  entries: [
    { name: 'NF-72', isNumber: true, amount: 700, owed: 300, currency: 'TZS' },
    { name: 'NF-73', isNumber: true, amount: 50, owed: 20, currency: 'USD' },
    { name: 'NF-74', isNumber: true, amount: 90, owed: 0, currency: 'USD' },
  ],
};

// A name that no line has gets a reply that says so, where the question speaks of this statement.
// Exclusions apply before the sum: salaries of 40 and 60 without the first give 60. Where somebody
// doubts an amount, the line itself is shown with no total.
test.each([
  ['kwa hii list Jengo wamebakiza dola ngapi?', invoices, /mistari 1 ambayo haijalipwa, jumla USD 20\./],
  ['add up the unpaid column for me', invoices, /haijalipwa, jumla TZS 300 \+ USD 20\./],
  ['wamelipa ngapi kwenye orodha hii?', invoices, /mistari 3 iliyolipwa, jumla TZS 400 \+ USD 120\./],
  ['mlima steel wamelipa ngapi?', account, /mistari 1, jumla USD 300/],
  ['zilizoingia ni ngapi na zilizotoka ni ngapi?', account, /jumla USD 370, zilizotoka USD 160/],
  ['jengo wamelipa invoice gani hapo?', account, /mistari 1 zilizoingia, jumla USD 70/],
  ['kopa wamelipa ngapi kwenye hii statement?', account, /^Hakuna mstari wenye "kopa"/],
  ['jumla ya mishahara ya watu peke yake, bila Grace na PAYE, ni ngapi?', account, /mistari 1, jumla USD 60/],
  ['T 123 ABC wameipa lita ngapi jumla?', fuel, /mistari 2, lita 550, jumla TZS 1,600/],
  ['T123ABC bila mafuta ni sh ngapi?', fuel, /mistari 1, jumla TZS 20/],
  ["what's the whole trip cash in shillings then?", trip, /mistari 2, jumla TZS 20,000 \+ ZMW 450 \(TZS 71,750\)/],
  ['sawa. jumla ya hizi mbili?', trip, /mistari 2, jumla .*\n[\s\S]*Bila mistari 1 iliyoachwa nje/],
  ['jengo nilitumiwa 80 sio 70? angalia file inasemaje', account, /^Kwenye [^\n]*\n• TRF JENGO CEMENT · USD 70$/],
  ['parking jumla ni shilingi ngapi humo?', fuel, /mistari 1, jumla TZS 20/],
])('"%s" sums up the lines that it names', (words, open, answer) => {
  expect(tellOfFile(words, open)).toMatch(answer);
});

// The third row is answered in the table above with the same words; here isSpokenOf is false, and
// that alone turns it to null. Others ask for a month that the file doesn't speak of.
test.each([
  ['mishahara ya mwezi uliopita jumla ngapi?', account],
  ['tuna pesa ngapi?', account],
  ['mlima steel wamelipa ngapi?', { ...account, isSpokenOf: false }],
  ['T 123 ABC imetumia diesel kiasi gani mwezi huu?', fuel],
])('"%s" asks for more than the file has', (words, open) => {
  expect(tellOfFile(words, open)).toBeNull();
});

// NF-72 is in the file, yet whether it has been paid must give null: its line has no owed. Other
// rows name lists, cash or customers that aren't this file.
test.each([
  'NF-72 imelipwa?',
  'NF-72 imebaki ngapi?',
  'T 123 ABC iliwekwa mafuta lini?',
  'QIM dollars zimebaki ngapi?',
  'petty cash Dar imebaki ngapi?',
  'kuna invoice ngapi hazijalipwa?',
  'statement ya KOPEL iko wapi?',
  'orodha ya wateja ni ngapi?',
  'nani anadaiwa zaidi?',
  'post zisizokuwa',
])('"%s" is for others', (words) => {
  expect(tellOfFile(words, file)).toBeNull();
});

/**
 * Leaves every fill out of the books and with the same name, so truck, day, litres and amount are
 * what tells them apart.
 */
const fillOf = (truck: string, day: string, litres: number, amount: number) => ({
  ...{ name: 'Diesel', currency: 'TZS', isInBooks: false },
  ...{ truck, day, litres, amount },
});
/**
 * The largest single fill and the largest truck differ on purpose: T 229 DFC has the one of 400
 * litres, but T 748 DUG comes to 300 + 200 = 500 litres and 900 + 700 = 1,600. By day, the 2nd
 * leads with 1,900 against 700.
 */
const fills = {
  title: 'mafuta.xlsx',
  entries: [
    fillOf('T 748 DUG', '2026-10-02', 300, 900),
    fillOf('T 229 DFC', '2026-10-02', 400, 1000),
    fillOf('T 748 DUG', '2026-10-03', 200, 700),
  ],
};

// "Which truck" and "which day" compare sums of groups, while "which one is the smallest" picks a
// single line, the 200 litres. Money earned and "this month" give null, though trucks and amounts
// are at hand.
test.each([
  ['ipi imekula pesa nyingi?', /T 748 DUG: mistari 2, lita 500, jumla TZS 1,600/],
  ['gari gani linachukua mafuta mengi hapo?', /T 748 DUG: mistari 2, lita 500/],
  ['siku gani tumetumia hela nyingi?', /2026-10-02: mistari 2/],
  ['which one is the smallest?', /: Diesel · 200 L/],
  ['before I approve the file I want to see which of these costs is the highest', /: Diesel · 400 L/],
  ['how many fills?', /mistari 3, lita 900/],
  ['DUG jumla ngapi', /mistari 2, lita 500/],
  ['gari gani imeingiza pesa nyingi?', null],
  ['which truck spent the most this month?', null],
])('of fuel, "%s" is answered by %s', (words, answer) => {
  const told = tellOfFile(words, fills);
  // A null in the table stands for no reply at all, so it needs its own check and not a pattern.
  if (answer) expect(told).toMatch(answer);
  else expect(told).toBeNull();
});
