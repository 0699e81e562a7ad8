/*
 * Turns one message about several numbered statement lines into a list of fixes, and reads the
 * line numbers that a "post all except" order leaves out. Neither function touches the draft.
 */
import { isQuestionMessage } from '../language/questionChecks';
import { parseBankReconLineFixCommand } from './lineFixes';
import { splitLineFix } from './reconciliationCommands';
import type { BankReconLineFix } from './reconciliationTypes';

/** "Mstari 4 ni luku, 5 ni maji" (line 4 is electricity, 5 is water) explains two lines. */
export function readSeveralLineFixes(words: string): readonly BankReconLineFix[] {
  if (isQuestionMessage(words)) return [];
  // A bare number opens a part only with one or two digits and a verb after it, so "30,000 ni"
  // stays whole.
  const parts = words.split(
    /[,;.]?\s+(?:na|and)\s+(?=(?:mstari|line)\s+\d+\s+\w)|[,;.]\s*(?=(?:(?:mstari|line)\s+\d+\s+\w|\d{1,2}\s+(?:ni|is|was|ilikuwa)\s))/i,
  );
  const fixes = parts.map((each) => {
    const part = each.replace(/^(?=\d)/, 'mstari ');
    const fix = parseBankReconLineFixCommand(part);
    return fix ? [fix, ...(splitLineFix(part)?.others ?? []).map((lineIndex) => ({ ...fix, lineIndex }))] : [];
  });
  // One part that gives no fix empties the whole result, and so does a message with a single part.
  return fixes.length > 1 && fixes.every(({ length }) => length > 0) ? fixes.flat() : [];
}

export const LINE_EXCEPTIONS =
  /\b(?:isipokuwa|kasoro|ila|except|bila)\s+(?:(?:mistari|mstari|lines?)\s+)*((?:\d{1,3}(?:\s*(?:,|&|\bna\b|\band\b)\s*(?:mstari\s+)?)*)+)\W*$/i;

/** Reads the exceptions in "weka zote isipokuwa 2 na 3" (post all except 2 and 3). */
export function readLineExceptions(words: string): readonly number[] {
  return LINE_EXCEPTIONS.exec(words)?.[1]?.match(/\d+/g)?.map(Number) ?? [];
}
