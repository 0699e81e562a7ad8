import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { wrapped } from '@/core/text/wrapped';

const AGREES = /^(?:(?:ok|okay|sawa|ndiy?o|yes)[\s,.]+)+/i;
export const withoutYes = (words: string) => words.replace(AGREES, '');
/** What an order may begin with that comes besides another one: "na nyingine", "kabla ya hiyo". */
const BEGINS = new RegExp(
  wrapped`
    ^(?:(?:ongeza|weka|add)\s+(?=(?:na|and)\s))?(?:
      (?:na|and|pia|also|plus|kisha|halafu|then|another|nyingine)(?!\p{L})[\s,]*|
      (?:(?:ila|lakini|but)\s+)?(?:kabla|before)\s
      (?:(?:ya\s+)?(?:hapo|hiyo|hilo|that|this)(?!\p{L})[\s,]*|[^,]{2,20},\s*)
    )+
  `,
  'iu',
);
const ALSO = /(?<!\p{L})(?:pia|too|also|as well)(?!\p{L})/iu;
const CORRECTS =
  /(?<!\p{L})(?:hapana|sio|siyo|si|no|not|samahani|sorry|badala|instead|ilikuwa|it was|namaanisha|i mean|iwe)(?!\p{L})/iu;

/** "Mpe na Esther", "lipa na ya T 229 DFC" */
const GIVES_TOO = new RegExp(
  wrapped`
    ^(?:
      (?:u|tu)?(?:(?:m|mu|wa)(?:pe|lipe|tumie|ongeze[ea]?|wekee|andikie)|(?:lip|tum|wek|ongez|hamish|andik)[ae])|
      pay|give|send|add|record
    )\s+(?:na|and|pia|also)\s+(?=\p{L})
  `,
  'iu',
);

/** "Na topup Gurudumu 500k", "HL-0321 pia", but no "na iwe laki nane": it comes besides what was ordered before. */
export function comesBesides(words: string): boolean {
  const order = withoutYes(words);
  return [BEGINS, GIVES_TOO, ALSO].some((joint) => joint.test(order)) && !CORRECTS.test(order);
}

export const saysAlso = (words: string) => ALSO.test(words) && !CORRECTS.test(words);

export const corrects = (words: string) => CORRECTS.test(words);

/** The order alone: "tuma pia 1m Gurudumu" without "pia". */
export const withoutJoint = (words: string) =>
  withoutYes(words)
    .replace(BEGINS, '')
    .replace(GIVES_TOO, '')
    .replace(/[\s,]+(?:pia|too|also|as well)(?=[\s,.!]|$)/i, '')
    .trim();

/** "And 300k to Mizani", "na nyingine 10,000 ya maji": whatever it doesn't say is as in the order before. */
export function addsAmount(words: string): boolean {
  const order = withoutJoint(words);
  const [amount, another] = readNamedAmounts(order);
  const isFirst = amount?.from === 0 && !amount.isDoubtful && !another && BEGINS.test(withoutYes(words));
  return (
    isFirst &&
    comesBesides(words) &&
    /^\s+(?:(?:more|nyingine|pia)\s+)?(?:[yz]a|kwa|kwenda|to|for)\s+\p{L}/iu.test(order.slice(amount.to))
  );
}

const IT = String.raw`(?:hiyo|hizo|hilo|hii|ile|lile|that(?:\s+one)?|it)`;
const TOO = String.raw`(?:\s+(?:pia|nayo|nalo|too|also|as well))`;
const IN_FULL = String.raw`(?:[\s,.]+(?:yote|zote|lote|in full|full))?\W*$`;

/** "Lipa na hiyo pia", "that one too" */
const ANOTHER = new RegExp(
  String.raw`(?<!\p{L})(?:(?:na|and|also|plus)\s+${IT}${TOO}?|${IT}${TOO})(?=${IN_FULL})`,
  'iu',
);
/** "Iongeze hiyo, yote", "add that one": right below a summary it may say yes. */
const ADDS_IT = new RegExp(
  String.raw`(?<!\p{L})(?:(?:u|tu)?(?:i|li)ongeze(?:\s+${IT})?|(?:tu)?ongez[ae]\s+${IT}|add\s+${IT})${TOO}?(?=${IN_FULL})`,
  'iu',
);
const ONLY_POINTS = new RegExp(String.raw`^\p{L}*${IN_FULL}`, 'iu');

/** Does a reply only point at something else that shall be booked, too? */
export const pointsAtAnother = (words: string) =>
  ANOTHER.test(words) && ONLY_POINTS.test(withoutYes(words).replace(ANOTHER, ''));

/** With the name of what was asked about since the summary: as it was typed, where it points at nothing. */
export const withAnother = (words: string, name: string) =>
  words.replace(ADDS_IT.test(words) ? ADDS_IT : ANOTHER, `na ${name} pia`);
