import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { wrapped } from '@/core/text/wrapped';
import { withLine } from './addLines';

/** "Hapana, ni risiti mbili tofauti", "they are two payments, not a copy", and nothing else */
const ARE_TWO = new RegExp(
  wrapped`
    ^(?:(?:hapana|no|la|ndio|yes|hizi|hizo|haya|hayo|zote|they|these|those|it|kweli|kabisa|really|and|na|are|were|ni|re)\W+)*
    (?:(?:malipo|risiti|gharama|slips?|receipts?|payments?)\W+)?
    (?:(?:mbili|mawili|two)(?:\W+(?:tofauti|different|separate))?|tofauti|different|separate)
    (?:\W+(?:malipo|risiti|gharama|slips?|receipts?|payments?|costs|ones|kweli|kabisa))*
    (?:\W+(?:si|sio|siyo|not)\W+(?:(?:a|the)\W+)?(?:nakala|copy|copies|moja|same|one))?\W*$
  `,
  'iu',
);

/** The cost that a picture has shown twice, as the two that its user says it was; null for any other reply. */
export function withBothOnPicture(words: string, open: ExpenseImportSession): ExpenseImportSession | null {
  const [at, another] = open.rows.flatMap(({ file, isSkipped }, place) => (file.isTwice && !isSkipped ? place : []));
  const row = open.rows[at ?? -1];
  if (!row || another !== undefined || !ARE_TWO.test(words) || words.includes('?')) return null;
  const { isTwice: _, ...file } = row.file;
  const rows = open.rows.map((each) => (each === row ? { ...row, file } : each));
  return analyseRows(withLine({ ...open, rows }, { ...row, file: { ...file, rowIndex: rows.length, twin: 2 } }));
}
