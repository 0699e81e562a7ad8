import { wrapped } from '@/core/text/wrapped';

const PAID =
  '(?:tu|ni|wa|a|li|ya|u|i)(?:me|li)(?:sha)?(?:wa|m|li|ya|u)?(?:lipw?a|maliz(?:i?a|wa|ika)|isha|futw?a|fungw?a)';
/** What stands between a debt and its payment, in one clause: "deni la Isaka hatujalipa ila …" is still owed. */
const BETWEEN = String.raw`(?:\s+(?!ha(?:tu|li|ya|u|i|wa)ja|bado|ila|lakini|nusu)(?:\d{3}|[^\s,;.\d]+))`;

/** "Lile deni la mafuta tumeshalipa", "tumemaliza deni la Makambako", but not "ni deni" */
const DEBT_PAID = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?<!(?<!\p{L})(?:ni|iwe|liwe|kama|bado|\p{L}*baki\p{L}*)\s+)(?:(?:ma)?deni|mkopo|debt)${BETWEEN}{0,8}?\s+${PAID}(?!\s+\d)|
      ${PAID}(?:\s+kulipa)?(?:\s+(?:lile|hilo|yale|hayo|ule|huo)|${BETWEEN}{0,4}?\s+[ywzl]a)?\s+(?:(?:ma)?deni|mkopo|debt)
    )(?!\p{L})
  `,
  'giu',
);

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

/** "Tumelipa Rusumo deni la T 315 DXS", "malipo ya deni", "we settled the garage's old bill": whose it was stands between. */
const SETTLED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ${PAID}${BETWEEN}{1,3}?\s+(?:ma)?deni\s+(?:[ly]a|[ly]ao|[ly]ake|[ly]etu|hilo|lile|lote|yote)|
      (?:malipo ya|(?:ni|hii|hiyo)(?: ni)? (?:[yzk]?w?a) ku(?:lip|maliz|fung|fut)\p{L}+)\s+(?:(?:lile|yale)\s+)?(?:ma)?deni|
      (?:settl(?:ed|es|ing)|settlement of|clear(?:ed|s|ing)|paid(?: off)?)
      (?:\s+(?!no[tn]?\b|but\b|half\b|part)[^\s,;.\d]+){0,4}?\s+(?:debts?|old(?:\s+[^\s,;.]+)?\s+(?:invoice|bill|balance))
    )(?!\p{L})
  `,
  'giu',
);

interface Place {
  readonly from: number;
  readonly to: number;
}

export const oldDebtsIn = (words: string): readonly Place[] =>
  [OLD_DEBT, DEBT_PAID, SETTLED]
    .flatMap((said) => [...words.matchAll(said)])
    .map(({ 0: said, index: from }) => ({ from, to: from + said.length }));

/** Does a text speak of a cost that the books have as owed? */
export const namesOldDebt = (words: string) => oldDebtsIn(words).length > 0;
