import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { linesMeantIn, openLines } from './lineWords';

/**
 * "Jengo iache, watanipa kiasi", where the file lists Jengo without an amount: nobody books that anyway, and nothing is said of
 * any other line.
 */
export function withoutBesidesLeftOut(words: string, draft: BankReconDraft): string {
  const besides = (draft.besides ?? []).map((said, at) => ({
    line: at + 1,
    words: said,
    amount: 0,
    truck: '',
    day: '',
  }));
  if (besides.length === 0 || !leaves(words)) return words;
  const isOfThese = (sentence: string) => {
    const [clause = '', ...reasons] = sentence.split(/,\s+/);
    const names = linesNamedIn(clause, besides).map(({ name }) => name);
    return (
      leaves(clause) &&
      names.length > 0 &&
      names.every((name) => linesMeantIn(name, openLines(draft)).length === 0) &&
      reasons.every((reason) => !/\d/.test(reason) && !leaves(reason))
    );
  };
  return words
    .split(SENTENCES)
    .filter((sentence) => !isOfThese(sentence))
    .join('. ');
}
