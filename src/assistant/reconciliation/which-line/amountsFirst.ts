import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { costKindIn } from '@/records/expenses/costKind';
import { chequeOf } from './lineFacts';

const SENTENCE_ENDS = /((?<=\p{L}{2}|\d)[.;]\s+)/u;
/** "45,000 fundi", ", 452 Gurudumu" */
const BEGINS = /(^|[,:]\s+(?:(?:na|and)\s+)?)((?:(?:ile|hiyo|ya|cheque|cheki|chq)\s+)*(\d[\d,.]*\d))\s+(?=\p{L})/giu;
const SAYS_IS =
  /^(?:ni|ya|za|is|was|were|ilikuwa|zilikuwa|iwe|sio|siyo|si|not|na|and|kutoka|from|kwenda|to)(?!\p{L})/iu;

/**
 * "452 Gurudumu, tairi la T 321 DVG", "45,000 fundi wa breki": a cheque's number, or the amount of a line, and right behind it what it
 * was. It then says that it is that.
 */
export function withAmountsFirst(words: string, { uploadedLines }: BankReconDraft): string {
  const isOfLine = (number: number) =>
    uploadedLines.some((line) => (line.debit || line.credit) === number || Number(chequeOf(line)) === number);
  return words
    .split(SENTENCE_ENDS)
    .map((sentence) => {
      const isCost = costKindIn(sentence) !== null || platesIn(sentence).length > 0;
      return sentence.replace(BEGINS, (typed, joint: string, name: string, figure: string, at: number) => {
        const isNamed = isCost && isOfLine(Number(figure.replaceAll(',', '')));
        return isNamed && !SAYS_IS.test(sentence.slice(at + typed.length)) ? `${joint}${name} ni ` : typed;
      });
    })
    .join('');
}
