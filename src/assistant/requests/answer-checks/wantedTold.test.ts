/*
 * Holds the two checks on word patterns to tables of examples: whether a reply lacks the kind of
 * thing asked for, and whether the words pick other rows than those told.
 */
import { choosesAnew, missesWhatIsWanted } from './wantedTold';

/**
 * It has sums by name but no date, plate or average, so "kwa kila aina" is met while "tangu lini?"
 * is missed.
 */
const COSTS = 'Gharama — Lubumbashi · mwezi huu: 37 · TZS 44,419,050\n• Diesel: TZS 35,134,050 · 11';

// "Imelipwa" is no name to sum by, and "SO-0123" has digits, so neither line counts as told for
// each truck. A reply that asks back, as about "Kessy", is never a miss.
test.each([
  ['safari ngapi za kwenda hizo', COSTS, true],
  ['how many trips were those?', COSTS, true],
  ['wastani ni ngapi', COSTS, true],
  ['tangu lini?', COSTS, true],
  ['bei ya kurenew', 'Hati za bima: 2\n• T 103 DQC · iliisha 2026-11-21', true],
  ['just the total for each truck', 'Order: 11\n• Imelipwa: TZS 9,950,000\n• SO-0123 · 2026-12-29', true],
  ['kwa kila aina', COSTS, false],
  ['how much is left for each?', 'Mikopo: 20\n• Juma Mwinyi · 2026-07-29 · bado TZS 800,000', false],
  ['can we pay all the tyre orders from operations?', COSTS, true],
  ['tunaweza kulipa mishahara yote?', 'Inatosha: itabaki TZS 178,954,200.', false],
  ['who booked the diesel for T 403 DGH?', COSTS, true],
  ['compare November and December', 'Faida — November 2026: TZS 530,354,190', true],
  ['linganisha Novemba na Desemba', 'Gharama:\n• mwezi huu: TZS 9,000 zaidi (+5%)', false],
  ['jumla ni ngapi', COSTS, false],
  ['tangu lini?', 'Safari zilizo wazi — T 103 DQC: Tunduma tangu 2026-12-26, siku 3', false],
  ['amebakiza siku ngapi', 'HR haina idadi ya siku za likizo zilizobaki.', false],
  ['Kessy ana magari mangapi', '"Kessy" ni yupi?', false],
])('"%s" below "%s"', (words, reply, isMissed) => {
  expect(missesWhatIsWanted(words, reply)).toBe(isMissed);
});

// "Nyingine" alone would choose, but "ngapi" beside it asks for a sum, which overrides that.
test.each([
  ['za kichwa pekee', true],
  ['the other ones', true],
  ['ya pili', true],
  ['jumla tu', false],
  ['nyingine ngapi', false],
  ['imelipwa?', false],
])('"%s" chooses among what was told: %s', (words, chooses) => {
  expect(choosesAnew(words)).toBe(chooses);
});
