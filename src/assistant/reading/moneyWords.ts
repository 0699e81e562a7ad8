import { numberWord } from '@/core/money/numberWords';
import { readNamedAmounts } from './namedAmounts';
import { readOpening } from './readAnswer';
import { readNote } from './readNote';
import { platesIn } from './readReplyPlate';
import { withoutPoliteness } from './withoutPoliteness';
import { withoutSlips } from './withoutSlips';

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

/** "Sio nusu" is the whole of it. */
const NOT_IN_PART = /\b(?:sio|siyo|si|not)\s+(?:nusu|robo|half|a quarter)\b/gi;

/** "Jina liwe Permit", "mmiliki awe Esther Swai" */
const IS_TO_BE = /\b(?:li|u|a|ya|zi|ki|vi)we\b/gi;

/** Thanks and haste name nobody, and are no note. */
const AT_THE_END =
  /(?:[\s,.!]+(?:asante(?:ni)?(?: sana)?|ahsante(?: sana)?|shukrani|thanks|thank you|tafadhali|please|pls|plz|sasa hivi|haraka(?: sana)?|upesi|asap|right now|now))+[\s.!]*$/i;

/** "Eh, naomba …": so people begin to speak, and to ask. */
const WISHES = new RegExp(
  String.raw`^(?:(?:eh+|e?ah+|aa+h*|mm+h*|uh+|um+|erm?|yaani|habari(?: za \w+)?|hello|hi|hey|(?:good )?(?:morning|afternoon|evening)|` +
    'mambo(?: vipi)?|shikamoo|salaam|samahani(?: sana)?|apologies|sorry|(?:na|nina|naku|tuna)?omba(?: msaada wa)?|(?:ni)?nataka|tunataka|' +
    `ni?ngependa|tungependa|nahitaji|tafadhali|please|pls|kindly|sasa|hebu|basi|u?nisaidie(?=\\s+ku)|i (?:want|need|would like)(?: to)?|` +
    String.raw`can you|could you|let'?s|boss|bosi)\b[\s,.]*)+`,
  'i',
);
const STEMS = 'hamish|ongez|wek|andik|lip|tum|jaz|to|und|tengenez|ingiz|pelek|rekodi';
/** "Kuhamisha", "uhamishe" and "tuhamishe" are the same order as "hamisha". */
const ORDER_FORM = new RegExp(`^(?:ku(${STEMS})a?|(?:u|tu|mu|m)(${STEMS})e?)\\b`, 'i');
const asOrder = (_: string, ...stems: readonly (string | undefined)[]) => {
  const stem = stems.slice(0, 2).find(Boolean) ?? '';
  return /rekodi$/i.test(stem) ? stem : `${stem}a`;
};

const DIGITS = 'moja|mbili|tatu|nne|tano|sita|saba|nane|tisa';
/** "Tarehe kumi na tano" */
const DAY_IN_WORDS = new RegExp(
  String.raw`(?<=\b(?:tarehe|date)\s+)(?:(?:ya|iwe|ni)\s+)?((?:kumi|ishirini|thelathini)(?:\s+na\s+(?:${DIGITS}))?|mosi|${DIGITS})\b`,
  'gi',
);
const dayInFigures = (_: string, said: string) =>
  said
    .split(/\s+na\s+/i)
    .reduce((sum, word) => {
      const number = numberWord(word.replace(/^mosi$/i, 'moja'));
      return sum + (number?.kind === 'number' ? number.value : 0);
    }, 0)
    .toString();

/** "HL 0370", "h l 0370": no amount begins with a nought. */
const SPELT_REFERENCE = /\b([a-z]) ([a-z]) (?=0\d{2,5}\b)/gi;
const SPACED_REFERENCE =
  /\b(?!(?:sio|siyo|si|not|no|na|ni|ya|la|wa|to|ref|simu|tel)\b)([a-z]{2,3}) (0\d{2,5})\b(?! ?\d)/gi;

/** "Create an invoice", "book a personal revenue" */
const ARTICLE = /^(create|make|book|record|add|pay|enter|post)\s+(?:an?|the)\s+(?:new\s+)?/i;
const ACCOUNT_OF_BANK = /(\b(?:benki?|bank)\b[^,;\d]{0,40}?)\s*,?\s+(?:akaunti|account)\s+(?:ya\s+)?(?=\p{L})/giu;

/** As people type them on a phone. */
const SHORT: Readonly<Record<string, string>> = {
  lkn: 'lakini',
  bt: 'but',
  trf: 'transfer',
  tfr: 'transfer',
  sory: 'sorry',
  ops: 'operations',
  inv: 'invoice',
  'p expense': 'personal expense',
  'p revenue': 'personal revenue',
};
const EACH_SHORT = new RegExp(`\\b(?:${Object.keys(SHORT).join('|')})\\b(?![-_/\\d])`, 'gi');

/** A reply about money as its readers know it: "toka" is short for "kutoka", and what was denied is out. */
export function asMeant(words: string): string {
  return besideNote(
    withoutPoliteness(words)
      .replace(/[\s/|\\.!,;]+$/, '')
      .trim()
      .replace(AT_THE_END, ''),
    (rest) =>
      withoutDenied(
        withoutSlips(
          rest
            .replace(EACH_SHORT, (word) => SHORT[word.toLowerCase()] ?? word)
            .replace(WISHES, '')
            .replace(ORDER_FORM, asOrder),
        )
          .replace(AT_THE_END, '')
          .replace(DAY_IN_WORDS, dayInFigures)
          .replace(ARTICLE, '$1 ')
          .replace(/\bout of\b/gi, 'from')
          // "Benki ya Pwani, akaunti ya operations"
          .replace(ACCOUNT_OF_BANK, '$1 ')
          // The till of the office
          .replace(/\bpesa ndogo(?:[ -]ndogo)?\b/gi, 'petty cash')
          .replace(/\b(?:toka|kutka|ktoka|kutok)\b/gi, 'kutoka')
          .replace(/\bkw(?:nd|ed|en)a\b/gi, 'kwenda')
          // "SELCOM > PUMA 300000"
          .replace(/\s*(?:[-=]*>|→)\s*/g, ' kwenda ')
          // "Ziende PUMA"
          .replace(/\b(?:li|i|zi|ya|u)ende\b/gi, 'kwenda')
          .replace(NOT_IN_PART, 'yote')
          .replace(SPELT_REFERENCE, '$1$2 ')
          .replace(SPACED_REFERENCE, '$1-$2')
          .replace(IS_TO_BE, 'iwe'),
      ),
  );
}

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
