/*
 * Checks printedAnswer against short papers: each row gives a typed question, the paper's text and
 * the exact reply, or null where the paper can't answer everything asked. Replies follow the order
 * of the questions, not of the paper's lines.
 */
import { printedAnswer } from './printedAnswer';

/**
 * The control number's label has no digits beside it, so the reply joins it to the line below with
 * a space.
 */
const BILL =
  'GOVERNMENT BILL\nControl number / Namba ya malipo\n991470218836\nPayer HARBO CARRIERS\nBill amount TZS 275,000.00\nBill expires on 05-Jan-2027';
/**
 * "Period" is no label of the expiry question, so "Hadi 31/12/2027" comes from the fallback
 * through validityDates.
 */
const COVER = 'BIMA SALAMA\nCOVER NOTE\nPolicy no: BS/TRK/22871\nT 742 DZG\nPeriod: 01/01/2027 to 31/12/2027';
const FINE = 'JESHI LA POLISI\nGari: T 742 DZG\nKosa: Taa mbovu\nLipa kabla ya: 04/01/2027';

// A plate that the paper has is read as "yake", so T 742 DZG gets its date while T 103 DQC gives
// null.
it.each([
  [
    'mwisho lini? na control number ni ipi nimtumie boss',
    BILL,
    'Bill expires on 05-Jan-2027\nControl number / Namba ya malipo 991470218836',
  ],
  ['when must we pay?', FINE, 'Lipa kabla ya: 04/01/2027'],
  ['kosa gani hilo', FINE, 'Kosa: Taa mbovu'],
  ['sawa, ni ya gari gani na tulipe lini?', FINE, 'Gari: T 742 DZG\nLipa kabla ya: 04/01/2027'],
  ['gari gani?', FINE, 'Gari: T 742 DZG'],
  ['gari gani ziko Tunduma?', FINE, null],
  ['so inaisha lini', COVER, 'Hadi 31/12/2027'],
  ['policy number please', COVER, 'Policy no: BS/TRK/22871'],
  [
    'ni ya gari gani na mwisho lini?',
    `${BILL}\nAda ya leseni, tela T 451 EEY`,
    'Ada ya leseni, tela T 451 EEY\nBill expires on 05-Jan-2027',
  ],
  ['mafuta ya gari gani yamezidi?', FINE, null],
  // Half an answer is none, and neither is one about others.
  ['mwisho lini? na dereva ni nani?', BILL, null],
  ['bima ya T 103 DQC inaisha lini?', COVER, null],
  ['bima ya T 742 DZG inaisha lini sasa?', COVER, 'Hadi 31/12/2027'],
  ['bima yake ya zamani inaisha lini?', COVER, null],
  ['leseni yake inaisha lini?', COVER, null],
  ['inaisha lini?', `${COVER}\nReplaces IN-15010, which expires on 31/12/2026`, 'Hadi 31/12/2027'],
  ['control number?', COVER, null],
  ['weka tarehe ya mwisho', BILL, null],
])('%j is answered from the paper', (words, paper, answer) => {
  expect(printedAnswer(words, paper)).toBe(answer);
});
