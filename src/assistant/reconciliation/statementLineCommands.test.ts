/*
 * Checks that a sentence which names a statement line by its words, amount or date comes back as a
 * command with that line's number, or as null where it must not become one. One table of six lines
 * feeds both the uploaded lines and the findings of a single draft, and each row of the test runs
 * against that draft.
 */
import type { BankReconDraft } from './reconciliationTypes';
import { replaceNameByLineNumber } from './statementLineCommands';

const LINES = [
  ['2026-03-02', 'INWARD RTGS MLIMA STEEL', 3_900_000],
  ['2026-03-02', 'SWIFT FEE 7712', -11_800],
  ['2026-03-03', 'INWARD RTGS MLIMA STEEL HL-0382', 2_200_000],
  ['2026-03-04', 'SWIFT FEE 7713', -11_800],
  ['2026-03-05', 'LUKU OFISI', -50_000],
  ['2026-03-05', 'MAJI SAFI SHOP', -36_000],
] as const;

/**
 * The sign picks the column: -11_800 gives a debit of 11,800 and a credit of 0.
 */
const findings = LINES.map(([date, narration, amount]) => ({
  ...({ status: 'unmatched_bank', note: '' } as const),
  bankLine: { id: narration, date, narration, debit: Math.max(0, -amount), credit: Math.max(0, amount) },
}));
const draft: BankReconDraft = {
  ...{ accountId: 'a', accountLabel: 'Benki ya Pwani · Operations', currency: 'TZS', fileName: 'march.pdf' },
  ...{ readOn: '2026-03-06', uploadedLines: findings.map(({ bankLine }) => bankLine), findings, said: {} },
  awaitingConfirmation: true,
};

test.each([
  ['mlima 3.9 hiyo ni HC-0193', 'mstari 1 ni HC-0193'],
  ['ile cash ya 50,000 ilikuwa tarehe 4 si 5', 'mstari 5 ilikuwa tarehe 4 si 5'],
  ['fee zote ni bank charges', 'mstari 2 na 4 ni bank charges'],
  ['maji na luku ziache', 'mstari 6 na 5 ziache'],
  ['iondoe ile ya maji', 'mstari 6 iondoe'],
  ['luku sijui ni ya nini, iache kwanza', 'mstari 5 iache'],
  ['luku 50,000 haina jina, iache nitaenda bank', 'mstari 5 iache'],
  ["the luku one's date should be 4 march", 'mstari 5 date should be 4 march'],
  ['ya luku 50,000 iwe tarehe 4/3', 'mstari 5 iwe tarehe 4/3'],
  ['ile ya maji ililipwa na Dar', 'mstari 6 ililipwa na Dar'],
  ['luku ilitoka 4/3 na ya maji iwe tarehe 6/3', 'mstari 5 ilitoka 4/3 na mstari 6 iwe tarehe 6/3'],
  ['badilisha maelezo ya luku iwe umeme wa ofisi', 'mstari 5 maelezo umeme wa ofisi'],
  ['50,000 ya kibanda ni umeme wa mlinzi', 'mstari 5 ni umeme wa mlinzi'],
  ['maji ni ya HC-0361 na alilipa tarehe 3 machi', 'mstari 6 ni ya HC-0361 na alilipa tarehe 3 machi'],
  // The first text fits two lines. The others are separate requests.
  ['ile ya mlima ni ya jana', null],
  ['toa 20000 petty cash dar ya maji', null],
  ['fungua invoice za mlima', null],
  ['mlima wamelipa 5,000,000 leo', null],
])('"%s" is "%s"', (words, command) => {
  // The numbers follow the order of speech, not of the file: "maji na luku" gives 6 before 5.
  expect(replaceNameByLineNumber(words, draft)).toBe(command);
});
