import { PAID_BY, PAID_SOMEHOW } from '@/assistant/imports/whole-file/saidOfFile';
import type { Fact } from '../../uploads/told/fact';
import type { ExpenseImportRow } from '../importTypes';
import { isOfLine } from './partsOfLine';
import { sharesWord } from './sharesWord';

/** A line that a sentence may speak of. */
export interface Line {
  readonly row: ExpenseImportRow;
  readonly line: number;
  /** Its file has no other, so that nothing is said of another one. */
  readonly isOnly: boolean;
}
export type Lines = readonly Line[];

/** "Si T 103 DQC" is said of the lines that have it. */
const WHAT_WAS: readonly Fact['is'][] = ['truck', 'day', 'cost', 'figure'];

export const mayName = (fact: Fact, lines: Lines) =>
  !(fact.is === 'cost' && fact.isGiven) &&
  (!fact.isDenied || WHAT_WAS.includes(fact.is)) &&
  lines.some(({ row, line }) => isOfLine(fact, row, line));

/** "The brake line", "taa": lines also go by words of theirs that the others don't have. */
export function thoseThatSay(words: string, lines: Lines): Lines {
  const those = lines.filter(({ row }) => sharesWord(words, row.file.description));
  return those.length < lines.length ? those : [];
}

/** What has paid a bill is said of all of it. */
const OF_BILL = new RegExp(`^(?:${PAID_BY}|${PAID_SOMEHOW})`);

export const ordersFor = ({ line, changes }: { readonly line: number; readonly changes: readonly string[] }) =>
  changes.map((change) => (OF_BILL.test(change) ? change : `mstari ${line} ${change}`));
