/*
 * Pairs spoken words with list descriptions: "biskut" and "BISCUITS" both reduce to "bskt", while
 * "moja" and "maji" stay apart.
 */
import { sharesWord } from './sharesWord';

test.each([
  ['bila biskut', 'BISCUITS 2PKT', true],
  ['zimelipwa petty cash Dar', 'Kuosha gari', false],
  ['moja toa', 'Maji ya kunywa', false],
  ['breki ni 200,000', 'Réparation frein', true],
  ['hiyo pancha iingize', 'Puncture + tube', true],
])('"%s" names "%s": %s', (said, line, isNamed) => {
  expect(sharesWord(said, line)).toBe(isNamed);
});
