/*
 * Tries withoutTalk on the same three lines from both sides: small talk goes, even where it names
 * their truck or town, and words that may change a line come back unaltered.
 */
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { withoutTalk } from './talk';

const line = (number: number, words: string, day: string, truck = ''): SpokenLine => ({
  line: number,
  words,
  day,
  truck,
  amount: number * 10_000,
});
const LINES = [
  line(1, 'posho Jackson Shirima', '2026-03-25', 'T 103 DQC'),
  line(2, 'parking Tunduma', '2026-03-26', 'T 726 DLK'),
  line(3, 'fundi umeme', '2026-03-27', 'T 726 DLK'),
];

test.each([
  ['anna kanipigia asubuhi, mchangamfu sana leo', ''],
  ['wanasema foleni tunduma leo imefika km 5', ''],
  ['Jackson yuko foleni hapo boda tangu juzi, pole yake', ''],
  ['mashine yao ina mwaka mbovu, ni kweli kabisa', ''],
  ['dereva wa T 103 DQC anapenda mziki sana', ''],
  ['T 103 DQC imekwama mlimani toka jana', ''],
  ['parking iache, joto leo balaa', 'parking iache'],
  // What all lines have, the file is called by.
  ['nuru isaka, mafuta 25-27', 'nuru isaka, mafuta'],
  ['nuru isaka, mafuta 25-26', 'nuru isaka, mafuta 25-26'],
])('of "%s", "%s" is said of the lines', (said, told) => {
  expect(withoutTalk(said, LINES)).toBe(told);
});

// A clause naming a truck stays if another is no talk: "ingiza hiyo" needs the plate before it.
test.each([
  'parking ilikuwa jana',
  'Jackson alipewa 50',
  'ile ya jana imerudi',
  'T 103 DQC haikulala hapo',
  'ilifungwa T 103 DQC, sio T 726 DLK',
  'haijafika bank',
  'karatasi ya T 103 DQC imefika, ingiza hiyo',
  'nani yuko Tunduma?',
  'petty cash Tunduma',
])('"%s" may change a line', (said) => {
  expect(withoutTalk(said, LINES)).toBe(said);
});
