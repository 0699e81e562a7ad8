import { memoizeByText } from '@/core/text/memoizeByText';
import { applyCorrections } from './applyCorrections';
import { readMentionedAmounts } from './mentionedAmounts';
import { moveBreakdownToNote } from './moveBreakdownToNote';
import { readNote } from './readNote';
import { DATE_PATTERN, isWeekday, RELATIVE_DAY_WORDS } from './readReplyDate';
import { platesIn } from './readReplyPlate';
import { readReplyOpening } from './readYesOrNo';
import { removePoliteWords } from './removePoliteWords';
import { simplifyPaymentSides } from './simplifyPaymentSides';
import { standardizePhrases } from './writtenForms';

/** Applies `change` to a reply, except to the note at its end. */
function besideNote(words: string, change: (rest: string) => string): string {
  const { rest } = readNote(words);
  return change(rest) + words.slice(rest.length);
}

/** Matches an amount, a plate or a number that the user rejects: "sio T 103 DQC" (not T 103 DQC). */
const DENIED =
  /\b(?:sio|siyo|si|not)\s+(?:(?:lori|truck|gari|invoice|namba|kiasi|tzs)\s+)?(?:[a-z]\s?\d{2,4}\s?[a-z]{2,4}\b|[\w/-]*\d[\w/,.-]*)/gi;

/**
 * Removes rejected values. "Ndio lakini sio T 103 DQC" (yes, but not T 103 DQC) stays as it is, because it leaves out
 * that truck.
 */
function withoutDenied(reply: string): string {
  const left = reply.replace(DENIED, ' ');
  return readReplyOpening(left).rest || platesIn(reply).length === 0 ? left : reply;
}

/** Thanks and words of haste at the end of a message. */
const AT_THE_END =
  /(?:[\s,.!]+(?:asante(?:ni)?(?: sana)?|ahsante(?: sana)?|shukrani|thanks|thank you|tafadhali|please|pls|plz|sasa hivi|haraka(?: sana)?|upesi|asap|right now|now|(?<!\d\s?[a-z]{3}\s)(?:tu|only)|basi|then|lakini|though|however|(?<=\b(?:\d+(?:[.,]\d+)?\s?(?:k|m|elfu|laki|milioni|million|thousand)|\d{1,3}(?:,?\d{3})+|(?:elfu|laki|milioni) [a-z]+)\s)(?:kamili|exactly|flat)))+[\s.!]*$/i;

/**
 * Matches remarks about a later payment, such as "nyingine watamalizia wiki ijayo" (they'll pay the rest next week).
 */
const REST_LATER =
  /(?:[,.;]\s*(?:na\s+)?(?:nyingine|zingine|(?:the )?balance|salio)|(?:[,.;]|(?<=\d[^,.;]*)\s)\s*(?:na\s+)?(?:zilizobaki|iliyobaki|kilichobaki|inayobaki|the rest))\b[^,.;\d]*\b(?:[iu]jayo|ujao|lijalo|baadaye|badae|kesho|later|next|tomorrow|juma(?:tatu|nne|tano|mosi|pili)|alhamisi|ijumaa|(?:mon|tues|wednes|thurs|fri|satur|sun)day)\b[^,.;\d]*(?=[,.;]|$)/gi;

const isDayWord = (word: string) => RELATIVE_DAY_WORDS.includes(word.toLowerCase());
/** Matches a deadline such as "kabla ya ijumaa" (before Friday). It isn't the date of the payment. */
const DEADLINE = new RegExp(
  String.raw`[\s,]*(?<!\p{L})(?:kabla\s+ya|(?<!\bday\s+)before|ifikapo|by)\s+(?:(\p{L}+)(?!\p{L})|${DATE_PATTERN})`,
  'giu',
);

export function removeRestLaterPhrase(words: string): string {
  const withoutDeadline = (said: string, word?: string) => (word && !isWeekday(word) && !isDayWord(word) ? said : '');
  return words.replace(REST_LATER, '').replace(DEADLINE, withoutDeadline);
}

/** Rewrites a message about money in standard words, without polite phrases, corrected mistakes and rejected values. */
export const standardizeMoneyWords = memoizeByText((words): string =>
  besideNote(
    removePoliteWords(words)
      .replace(/[\s/|\\.!,;]+$/, '')
      .trim()
      .replace(AT_THE_END, ''),
    (rest) =>
      moveBreakdownToNote(
        withoutDenied(
          applyCorrections(standardizePhrases(simplifyPaymentSides(removeRestLaterPhrase(rest)))).replace(
            AT_THE_END,
            '',
          ),
        ),
      ),
  ),
);

/** Removes an amount at the beginning, so that "500000 QIM kwenda PUMA" (to PUMA) begins with a name. */
export function removeLeadingAmount(request: string): string {
  const [amount] = readMentionedAmounts(request);
  return amount?.from === 0 ? request.slice(amount.to).replace(/^\s+(?:ya\s+)?/i, '') : request;
}

const TAKES_OR_ADDS = /^(toa|kutoa|utoe|ongeza|weka|add|withdraw)\s+/i;

/** Moves the amount to the end: "toa 500000 benk NMB" (withdraw 500000 from NMB) becomes "toa benk NMB 500000". */
export function moveAmountToEnd(words: string): string {
  return besideNote(words.trim(), (rest) => {
    const [opening = '', verb] = TAKES_OR_ADDS.exec(rest) ?? [];
    const [amount] = readMentionedAmounts(rest);
    const object = rest.slice(amount?.to).replace(/^\s+(?:kwenye\s+)?/i, '');
    const isFirst = verb && object && amount?.from === opening.length && amount.value !== null;
    return isFirst ? `${verb} ${object} ${rest.slice(amount.from, amount.to)}` : rest;
  });
}
