import { wrapped } from '@/core/text/wrapped';

/** "Ambayo tulikuwa hatujalipa", "iliyokuwa inadaiwa", "the escort we owed": it was owed, and a paper now pays it. */
const OLD_DEBT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*li(?:yo|zo|cho)?ku(?:w)?a\s+(?:(?:bado|tuna|ina)\s+)*
      (?:ha\p{L}*ja\p{L}*lip\p{L}+|\p{L}*dai(?:wa)?|(?:ni )?deni)|
      (?:was|were|been)\s+(?:still\s+)?(?:unpaid|owed|owing|outstanding|not (?:yet )?paid)|
      tu(?:na|li)(?:yo|zo|cho)daiwa|(?:the|that|this) (?:unpaid|outstanding)|we (?:still )?owed|
      we had(?: not|n['’]t) (?:yet )?paid|(?:that|which) we owe|(?:ina|ime|inalip|imelip)\p{L}*\s+(?:lile\s+)?deni
    )(?!\p{L})
  `,
  'giu',
);

interface Place {
  readonly from: number;
  readonly to: number;
}

export const oldDebtsIn = (words: string): readonly Place[] =>
  [...words.matchAll(OLD_DEBT)].map(({ 0: said, index: from }) => ({ from, to: from + said.length }));

/** Does a text speak of a cost that the books have as owed? */
export const namesOldDebt = (words: string) => oldDebtsIn(words).length > 0;
