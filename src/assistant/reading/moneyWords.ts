import { oncePerText } from '@/core/text/oncePerText';

import { readNamedAmounts } from './namedAmounts';
import { readOpening } from './readAnswer';
import { readNote } from './readNote';
import { DAY, DAY_WORDS, isWeekday } from './readReplyDate';
import { platesIn } from './readReplyPlate';
import { withoutPoliteness } from './withoutPoliteness';
import { withoutSlips } from './withoutSlips';
import { withPartsNoted } from './withPartsNoted';
import { withPlainSides } from './withPlainSides';
import { asWritten } from './writtenForms';

/** Changes what a reply says, and leaves the note at its end as it is. */
function besideNote(words: string, change: (rest: string) => string): string {
  const { rest } = readNote(words);
  return change(rest) + words.slice(rest.length);
}

/** "Sio T 103 DQC ni T 810 DVD": an amount, a plate or a number that it is not. */
const DENIED =
  /\b(?:sio|siyo|si|not)\s+(?:(?:lori|truck|gari|invoice|namba|kiasi|tzs)\s+)?(?:[a-z]\s?\d{2,4}\s?[a-z]{2,4}\b|[\w/-]*\d[\w/,.-]*)/gi;

/** "Ndio lakini sio T 103 DQC" says nothing else: then that truck is left out. */
function withoutDenied(reply: string): string {
  const left = reply.replace(DENIED, ' ');
  return readOpening(left).rest || platesIn(reply).length === 0 ? left : reply;
}

/** Thanks and haste name nobody, and are no note. */
const AT_THE_END =
  /(?:[\s,.!]+(?:asante(?:ni)?(?: sana)?|ahsante(?: sana)?|shukrani|thanks|thank you|tafadhali|please|pls|plz|sasa hivi|haraka(?: sana)?|upesi|asap|right now|now|(?<!\d\s?[a-z]{3}\s)(?:tu|only)|basi|then|lakini|though|however|(?<=\b(?:\d+(?:[.,]\d+)?\s?(?:k|m|elfu|laki|milioni|million|thousand)|\d{1,3}(?:,?\d{3})+|(?:elfu|laki|milioni) [a-z]+)\s)(?:kamili|exactly|flat)))+[\s.!]*$/i;

/** "…, nyingine watamalizia wiki ijayo", "… iliyobaki wanasema ijumaa" tell of later, and order nothing. */
const REST_LATER =
  /(?:[,.;]\s*(?:na\s+)?(?:nyingine|zingine|(?:the )?balance|salio)|(?:[,.;]|(?<=\d[^,.;]*)\s)\s*(?:na\s+)?(?:zilizobaki|iliyobaki|kilichobaki|inayobaki|the rest))\b[^,.;\d]*\b(?:[iu]jayo|ujao|lijalo|baadaye|badae|kesho|later|next|tomorrow|juma(?:tatu|nne|tano|mosi|pili)|alhamisi|ijumaa|(?:mon|tues|wednes|thurs|fri|satur|sun)day)\b[^,.;\d]*(?=[,.;]|$)/gi;

const isDayWord = (word: string) => DAY_WORDS.includes(word.toLowerCase());
/** "… kabla ya ijumaa" is when somebody needs it, and no day of the books. */
const DEADLINE = new RegExp(
  String.raw`[\s,]*(?<!\p{L})(?:kabla\s+ya|(?<!\bday\s+)before|ifikapo|by)\s+(?:(\p{L}+)(?!\p{L})|${DAY})`,
  'giu',
);

export function withoutRestLater(words: string): string {
  const withoutDeadline = (said: string, word?: string) => (word && !isWeekday(word) && !isDayWord(word) ? said : '');
  return words.replace(REST_LATER, '').replace(DEADLINE, withoutDeadline);
}

/** A reply about money as its readers know it: "toka" is short for "kutoka", and what was denied is out. */
export const asMeant = oncePerText((words): string =>
  besideNote(
    withoutPoliteness(words)
      .replace(/[\s/|\\.!,;]+$/, '')
      .trim()
      .replace(AT_THE_END, ''),
    (rest) =>
      withPartsNoted(
        withoutDenied(withoutSlips(asWritten(withPlainSides(withoutRestLater(rest)))).replace(AT_THE_END, '')),
      ),
  ),
);

/** "500000 QIM kwenda PUMA" begins with a name, too. */
export function withoutFirstAmount(request: string): string {
  const [amount] = readNamedAmounts(request);
  return amount?.from === 0 ? request.slice(amount.to).replace(/^\s+(?:ya\s+)?/i, '') : request;
}

const TAKES_OR_ADDS = /^(toa|kutoa|utoe|ongeza|weka|add|withdraw)\s+/i;

/** "Toa 500000 benk NMB" as the phrases have it that open a conversation: "toa benk NMB 500000". */
export function withAmountLast(words: string): string {
  return besideNote(words.trim(), (rest) => {
    const [opening = '', verb] = TAKES_OR_ADDS.exec(rest) ?? [];
    const [amount] = readNamedAmounts(rest);
    const object = rest.slice(amount?.to).replace(/^\s+(?:kwenye\s+)?/i, '');
    const isFirst = verb && object && amount?.from === opening.length && amount.value !== null;
    return isFirst ? `${verb} ${object} ${rest.slice(amount.from, amount.to)}` : rest;
  });
}
