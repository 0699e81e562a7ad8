import { readNote } from './readNote';
import { CURRENCY, readReplyAmount } from './readReplyAmount';
import { NUMBER, SPOKEN_AMOUNT } from './spokenAmount';

/** Changes what a reply says, and leaves the note at its end as it is. */
function besideNote(words: string, change: (rest: string) => string): string {
  const { rest } = readNote(words);
  return change(rest) + words.slice(rest.length);
}

/** "Sio T 103 DQC ni T 810 DVD": an amount, a plate or a number that it is not. */
const DENIED =
  /\b(?:sio|siyo|si|not)\s+(?:(?:lori|truck|gari|invoice|namba|kiasi|tzs)\s+)?(?:[a-z]\s?\d{2,4}\s?[a-z]{2,4}\b|[\w/-]*\d[\w/,.-]*)/gi;

/** A reply about money as its readers know it: "toka" is short for "kutoka", and what was denied is out. */
export function asMeant(words: string): string {
  return besideNote(words.trim(), (rest) => rest.replace(/\btoka\b/gi, 'kutoka').replace(DENIED, ' '));
}

const MONEY = String.raw`(?:(?:${CURRENCY})\s*)?(?:${SPOKEN_AMOUNT}|${NUMBER})(?:\s*(?:${CURRENCY})\b)?`;
const AMOUNT_FIRST = new RegExp(
  String.raw`^(toa|kutoa|utoe|ongeza|weka|add|withdraw)\s+(${MONEY})\s+(?:kwenye\s+)?(.+)$`,
  'i',
);
const FIRST_AMOUNT = new RegExp(String.raw`^${MONEY}\s+(?:ya\s+)?(?=\S)`, 'i');

/** "500000 QIM kwenda PUMA" begins with a name, too. */
export function withoutFirstAmount(request: string): string {
  return request.replace(FIRST_AMOUNT, '');
}

/** "Toa 500000 benk NMB" as the phrases have it that open a conversation: "toa benk NMB 500000". */
export function withAmountLast(words: string): string {
  return besideNote(words.trim(), (rest) => {
    const [, verb = '', amount = '', object = ''] = AMOUNT_FIRST.exec(rest) ?? [];
    return readReplyAmount(amount) === null ? rest : `${verb} ${object} ${amount}`;
  });
}
