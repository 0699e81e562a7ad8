import type { UnexplainedText } from './findUnexplainedWords';

const CLAUSE_ENDS =
  /(?:(?<!\b(?:no|tsh|sh|shs))[.!]|[,;–—])\s+(?:(?:and|na|but|lakini)\s+)?|\n+|\s+(?:so(?! that)|kwa ?hiyo|na hivyo)(?:,|\s)\s*/i;
/** A single word that the order doesn't contain is often just another wording, so it isn't reported. */
const FEWEST = 2;
/** Conditions ("if", "kama"), negations and words for what is already done may change the meaning of an order. */
const MAY_CHANGE =
  /(?<!\p{L})(?:if|unless|until|once|only|kama|ikiwa|endapo|iwapo|mpaka|hadi|bila|without|except|isipokuwa|sio|siyo|not|never|n['’]t|already|tayari|bado|ha(?:tu|m|wa|i|zi|u|li|ya|ku)?ja\p{L}+|(?:a|wa|i|zi|tu|ni)(?:me|li)sha\p{L}+|(?:i|u|zi|a|wa|tu|ya)si\p{L}+e)(?!\p{L})/iu;

/** Matches clauses about money that somebody has or owes, such as "wanadai 900k" (they claim 900k). */
const TELLS_FUNDS =
  /^(?:there (?:is|are)|kuna)\b|(?:^|[\s,])(?:have|has|had|owes?|wana|wanazo|wako na|ina|(?:wana|tuna|ana)(?:tu|wa|m)?dai(?:wa)?)\s+(?:tzs\s+)?(?:\d|elfu|laki|milioni)/i;

export function mentionsBalanceOrDebt(clause: string): boolean {
  return TELLS_FUNDS.test(clause.trim());
}

const mayChange = (clause: string, left: readonly UnexplainedText[]) =>
  MAY_CHANGE.test(clause) || (!mentionsBalanceOrDebt(clause) && left.some(({ text }) => /\d/.test(text)));

const countOf = (text: string) => (text.match(/[\p{L}\d]+/gu) ?? []).length;

/**
 * The clauses of a message that the order hardly uses, such as the reason for it. `leaves` returns the unused words of
 * a clause.
 */
export function findUnusedClauses(
  message: string,
  leaves: (clause: string) => readonly UnexplainedText[],
): readonly UnexplainedText[] {
  return message.split(CLAUSE_ENDS).flatMap((clause = '') => {
    const text = clause.trim();
    const left = leaves(text);
    const count = left.reduce((sum, each) => sum + countOf(each.text), 0);
    if (count < FEWEST || 2 * count < countOf(text)) return [];
    const [first, last] = [left[0]?.text ?? '', left.at(-1)?.text ?? ''];
    // Keep the text from the first unused word to the last: "yuko hapa ofisini" (is here in the office), without the
    // name before it.
    const untold = text.slice(text.indexOf(first), text.lastIndexOf(last) + last.length);
    return [{ text: untold, mayChangeMeaning: mayChange(text, left), canBeNote: true, isTold: true }];
  });
}

/**
 * Remarks after the answer, such as "nilichelewa kuandika" (I recorded it late), are mentioned without a question to
 * the user.
 */
export function markRemarkClauses(reply: string, left: readonly UnexplainedText[]): readonly UnexplainedText[] {
  const clauses = reply.split(CLAUSE_ENDS).map((clause = '') => clause.trim());
  return left.map((each) =>
    clauses.slice(1).includes(each.text) && !mayChange(each.text, [each])
      ? { ...each, mayChangeMeaning: false, isTold: true }
      : each,
  );
}
