import { wordsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { tellingWords } from '@/assistant/uploads/which-line/toldAgain';
import { withoutCurrencies } from '@/core/money/namedCurrency';
import type { Fact, Told } from '../../uploads/told/fact';
import type { ExpenseImportSession } from '../importTypes';
import { areOneBill, wholeOf } from './billTold';
import { type Line, mayName } from './line';
import { linesOf } from './linesTold';
import { isOfLine, kindOfLine } from './partsOfLine';
import { sharesWord } from './sharesWord';

const wordsOf = ({ row: { file } }: Line) => new Set(wordsIn(`${file.description} ${file.documentNumber ?? ''}`));

/** "Faini ya trafiki", of a fine: that tells no kind that the company has, and changes nothing. */
export function isCalledSo({ facts }: Told, words: string, { rows: [row, another] }: ExpenseImportSession): boolean {
  const isOpen = row?.status === 'missing_type' && !another;
  return isOpen && facts.length === 0 && sharesWord(words, row.file.expenseTypeName);
}

/** "Hiyo 742 ndio yenyewe" */
const AGREES = /^(?:tuu?|ndi[yo]+|yenyewe|sahihi|sawa|right|correct|only|just)$/;

/**
 * "Fuel filter ni ya T 876 DPT", where the list has it so: all that a sentence says stands in one line already, and what it
 * denies doesn't.
 */
export function isAsListed({ facts, rest }: Told, words: string, open: ExpenseImportSession): boolean {
  const waiting = linesOf(facts, open);
  const whole = areOneBill(waiting) ? wholeOf(waiting) : undefined;
  // "Border clearance", of a bill with other costs, may be the kind of all of them.
  const isOfSome = (fact: Fact) =>
    fact.is === 'line' || (fact.is === 'cost' && waiting.some(({ row }) => kindOfLine(row) !== fact.kind));
  if (whole && facts.some(isOfSome)) return false;
  // "Ni 1,123,280" clears up an amount that could hardly be read.
  const isAnswer = facts.some(({ is }) => is === 'figure') && waiting.some(({ row }) => row.file.doubt === 'amount');
  if (isAnswer) return false;
  const lines = whole ? [whole] : waiting;
  const said = facts.filter(({ isDenied }) => !isDenied);
  const sum = waiting.reduce((total, { row }) => total + row.file.total, 0);
  const left = tellingWords(wordsIn(withoutCurrencies(rest)));
  const deniesOther = facts.some((fact) => fact.isDenied && mayName(fact, lines));
  return lines.some((line) => {
    const own = wordsOf(line);
    const names = wordsIn(words).filter((word) => word.length > 2 && own.has(word));
    const isItsWord = ({ from, to }: Fact) => wordsIn(words.slice(from, to)).every((word) => own.has(word));
    const isSum = (fact: Fact) => fact.is === 'figure' && fact.value === sum;
    const hasIt = (fact: Fact) => isOfLine(fact, line.row, line.line) || isItsWord(fact) || isSum(fact);
    // "Sio T 876 DPT, ni T 506 DAK" may correct the line of the first one.
    const isNamed = deniesOther ? names.length > 0 : whole !== undefined || said.length + names.length > 1;
    return (
      isNamed &&
      said.length > 0 &&
      left.every((word) => own.has(word) || (whole && AGREES.test(word))) &&
      facts.every((fact) => hasIt(fact) !== fact.isDenied)
    );
  });
}
