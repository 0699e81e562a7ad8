import { readMentionedAmounts } from '../reading/mentionedAmounts';

const AGREES = /^(?:(?:ok|okay|sawa|ndiy?o|yes)[\s,.]+)+/i;
/** Words that begin a further order: "na nyingine" (and another), "kabla ya hiyo" (before that). */
const BEGINS =
  /^(?:(?:ongeza|weka|add)\s+(?=(?:na|and)\s))?(?:(?:na|and|pia|also|plus|kisha|halafu|then|another|nyingine)(?!\p{L})[\s,]*|(?:(?:ila|lakini|but)\s+)?(?:kabla|before)\s(?:(?:ya\s+)?(?:hapo|hiyo|hilo|that|this)(?!\p{L})[\s,]*|[^,]{2,20},\s*))+/iu;
const ALSO = /(?<!\p{L})(?:pia|too|as well)(?!\p{L})/iu;
const CORRECTS =
  /(?<!\p{L})(?:hapana|sio|siyo|si|no|not|samahani|sorry|badala|instead|ilikuwa|it was|namaanisha|i mean|iwe)(?!\p{L})/iu;

/**
 * Is this a further order, like "na topup Gurudumu 500k" (and top up Gurudumu with 500k)? "Na iwe laki nane" (and make
 * it 800,000) is a correction.
 */
export function isAdditionalCommand(words: string): boolean {
  const order = words.replace(AGREES, '');
  return (BEGINS.test(order) || ALSO.test(order)) && !CORRECTS.test(order);
}

/** Removes words such as "na" (and) and "pia" (too) from both ends of an order. */
export const removeJoiningWords = (words: string) =>
  words
    .replace(AGREES, '')
    .replace(BEGINS, '')
    .replace(/[\s,]+(?:pia|too|as well)[\s.!]*$/i, '');

/** Is this a further amount, such as "and 300k to Mizani"? What it leaves out stays as in the order before. */
export function isAdditionalAmount(words: string): boolean {
  const order = removeJoiningWords(words);
  const [amount, another] = readMentionedAmounts(order);
  const isFirst = amount?.from === 0 && !amount.isDoubtful && !another && BEGINS.test(words.replace(AGREES, ''));
  return (
    isFirst &&
    isAdditionalCommand(words) &&
    /^\s+(?:(?:more|nyingine|pia)\s+)?(?:[yz]a|kwa|kwenda|to|for)\s+\p{L}/iu.test(order.slice(amount.to))
  );
}
