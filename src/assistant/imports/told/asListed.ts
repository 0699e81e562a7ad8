import type { Fact, Told } from '../../uploads/told/fact';
import { tellingWords } from '../../uploads/toldAgain';
import type { ExpenseImportSession } from '../importTypes';
import { areOfOneBill } from '../saidOfBill';
import { wordsIn } from '../wordsOfFile';
import { type Line, mayName } from './line';
import { linesOf } from './linesTold';
import { isOfLine } from './partsOfLine';

const wordsOf = ({ row: { file } }: Line) => new Set(wordsIn(`${file.description} ${file.documentNumber ?? ''}`));

/**
 * "Fuel filter ni ya T 876 DPT", where the list has it so: all that a sentence says stands in one line already, and what it
 * denies doesn't.
 */
export function isAsListed({ facts, rest }: Told, words: string, open: ExpenseImportSession): boolean {
  const lines = areOfOneBill(open.rows) ? [] : linesOf(facts, open);
  const said = facts.filter(({ isDenied }) => !isDenied);
  const left = tellingWords(wordsIn(rest));
  const deniesOther = facts.some((fact) => fact.isDenied && mayName(fact, lines));
  return lines.some((line) => {
    const own = wordsOf(line);
    const names = wordsIn(words).filter((word) => word.length > 2 && own.has(word));
    const isItsWord = ({ from, to }: Fact) => wordsIn(words.slice(from, to)).every((word) => own.has(word));
    const hasIt = (fact: Fact) => isOfLine(fact, line.row, line.line) || isItsWord(fact);
    // "Sio T 876 DPT, ni T 506 DAK" may correct the line of the first one.
    const isNamed = deniesOther ? names.length > 0 : said.length + names.length > 1;
    return (
      isNamed &&
      said.length > 0 &&
      left.every((word) => own.has(word)) &&
      facts.every((fact) => hasIt(fact) !== fact.isDenied)
    );
  });
}
