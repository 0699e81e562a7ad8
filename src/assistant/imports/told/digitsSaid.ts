import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { type ExpenseImportSession, writtenFigures } from '../importTypes';
import { isAmountOf } from './partsOfLine';

const INSTEAD =
  /(?<![\p{L}\d.,])(?<!T )(\d{3})([\s,]+(?:si|sio|siyo|not)\s+(?:(?:[yw]a|for)\s+)?)(\d{3})(?![\p{L}\d]|[.,]\d)/giu;
/** "Risiti namba 4471", "LPO 220", "invoice no. 12" */
const OF_PAPER =
  /[\s,]*(?<!\p{L})(?:risiti|receipts?|efd|lpo|invoice|ankara|slip|bill|bili)\s+(?:(?:ni|is)\s+)?(?:(?:namba|no\.?|number|nambari|#)\s*)?#?(\d{2,})(?![.,]?\d|\s*(?:k|m|elfu|laki|tzs|usd)(?!\p{L}))/giu;

/**
 * What digits are that count nothing: "ya 977, sio 379" names two trucks, where a line has the second and no such amount, and the
 * number of a paper that no line has changes none.
 */
export function withDigitsRead(words: string, { rows }: ExpenseImportSession): string {
  const isFigure = (digits: string) =>
    rows.some((row) => isAmountOf(Number(digits), row) || writtenFigures(row).qty === Number(digits));
  const isTruck = (digits: string) =>
    rows.some(({ file }) => plateOfLine(file).replace(/\D/g, '') === digits) && !isFigure(digits);
  const isListed = (number: string) => rows.some(({ file }) => file.documentNumber?.endsWith(number));
  return words
    .replace(INSTEAD, (said, now: string, denies: string, was: string) =>
      isTruck(was) ? `gari ${now}${denies}gari ${was}` : said,
    )
    .replace(OF_PAPER, (said, number: string) => (isListed(number) || isFigure(number) ? said : ''));
}

/** "Food + tyres = driver allowance"; with figures, such signs count, or tell a rate. */
export const withSignsSpelt = (words: string): string =>
  /\d/.test(words) ? words : words.replace(/\s*[+&]\s*/g, ' na ').replace(/\s*=\s*/g, ' ni ');
