import { readNamedAmounts } from '../reading/namedAmounts';

const AGREES = /^(?:(?:ok|okay|sawa|ndiy?o|yes)[\s,.]+)+/i;
/** What an order may begin with that comes besides another one: "na nyingine", "kabla ya hiyo". */
const BEGINS =
  /^(?:(?:ongeza|weka|add)\s+(?=(?:na|and)\s))?(?:(?:na|and|pia|also|plus|kisha|halafu|then|another|nyingine)(?!\p{L})[\s,]*|(?:(?:ila|lakini|but)\s+)?(?:kabla|before)\s(?:(?:ya\s+)?(?:hapo|hiyo|hilo|that|this)(?!\p{L})[\s,]*|[^,]{2,20},\s*))+/iu;
const ALSO = /(?<!\p{L})(?:pia|too|as well)(?!\p{L})/iu;
const CORRECTS =
  /(?<!\p{L})(?:hapana|sio|siyo|si|no|not|samahani|sorry|badala|instead|ilikuwa|it was|namaanisha|i mean|iwe)(?!\p{L})/iu;

/** "Na topup Gurudumu 500k", "HL-0321 pia", but no "na iwe laki nane": it comes besides what was ordered before. */
export function comesBesides(words: string): boolean {
  const order = words.replace(AGREES, '');
  return (BEGINS.test(order) || ALSO.test(order)) && !CORRECTS.test(order);
}

/** The order alone. */
export const withoutJoint = (words: string) =>
  words
    .replace(AGREES, '')
    .replace(BEGINS, '')
    .replace(/[\s,]+(?:pia|too|as well)[\s.!]*$/i, '');

/** "And 300k to Mizani", "na nyingine 10,000 ya maji": whatever it doesn't say is as in the order before. */
export function addsAmount(words: string): boolean {
  const order = withoutJoint(words);
  const [amount, another] = readNamedAmounts(order);
  const isFirst = amount?.from === 0 && !amount.isDoubtful && !another && BEGINS.test(words.replace(AGREES, ''));
  return (
    isFirst &&
    comesBesides(words) &&
    /^\s+(?:(?:more|nyingine|pia)\s+)?(?:[yz]a|kwa|kwenda|to|for)\s+\p{L}/iu.test(order.slice(amount.to))
  );
}
