import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { wrapped } from '@/core/text/wrapped';
import { BEFORE_NUMBER, withOwnPlaces } from './lineOrdinals';

const LIST = String.raw`\d{1,3}(?:\s*(?:,|&|\bna\b|\band\b)\s*\d{1,3})*(?![\d,.]*\d)`;

/** "Line no. 5 = bank charges" */
const NUMBER_OF = /\b(mi?stari|lines?|rows?)\s+(?:no\b\.?|nos\b\.?|numbers?|namba)\s*(?=\d)/gi;
/** "L4 puuza" */
const SHORT = /\bl(\d{1,3})(?=,?\s+\p{L})/giu;
/** "Post 1, 3 na 5 tu" */
const POSTS_LIST = new RegExp(
  String.raw`^(?:weka|posti?|rekodi|ingiza|book)\s+(?=(${LIST})(?:\s+(?:tu|pekee|only|kwanza))*\W*$)`,
  'i',
);
/** "Mstari 2 mpaka 4": no day, and no amount. */
const RANGE = new RegExp(
  wrapped`
    \b(mi?stari|lines?|rows?)\s+(\d{1,3})\s*(?:mpaka|hadi|to|through|[-–])\s*(?:mstari\s+|line\s+)?(\d{1,3})\b
    (?![,.]?\d|\s*(?:m|k|milioni|million|laki|elfu|jan|feb|mar|apr|may|jun|jul|aug|sep|oct|okt|nov|dec|des)\w*\b)
  `,
  'gi',
);
const MOST_IN_RANGE = 50;
/** "T 103 DQC", "gari T103DQC" */
const TRUCK = String.raw`(?:(?:ya|wa|la|gari|lori|truck)\s+)*t\s?\d{3}\s?\p{L}{3}`;
/** "2 na 3 puuza", "3 ni kodi ya ghala, 4 ni maji", "5 ya T 919 DBP na 7 toa" */
const BARE_FIRST = new RegExp(
  String.raw`(?<=^|[,;]\s+|\p{L}{3}\.\s+|\p{L}{2}\s+(?:na|and)\s+)(?=(${LIST})\s+(?:ni|is|are|was|were|ilikuwa|zilikuwa|sio|siyo|${TRUCK}|${LEAVES.source})(?:\s|\W*$))`,
  'giu',
);
/** "No 4 ni T 103 DQC", "na 7 posho ya njia", as the column is headed; but no "na 3 zingine", "na 4 Okt", "na 50 elfu" */
const BELOW_HEADING = new RegExp(
  String.raw`(?:${BEFORE_NUMBER}no|(?<=^\W*|[,;.]\s+)na)\s+(\d{1,3})(?=\s+\p{L}|\W*$)(?!\s+(?:z\p{L}+|elfu|laki|mil\p{L}*|[km]|${MONTHS})(?!\p{L}))`,
  'giu',
);
/** "Puuza 2 na 3" */
const BARE_LAST = new RegExp(String.raw`^(?:${LEAVES.source})\s+(?=(${LIST})\W*$)`, 'i');

/** "Mstari 5 T 919 DBP" */
const ONLY_TRUCK = new RegExp(
  String.raw`(?<=^|[,;]\s+|^na\s+)(mstari\s+\d{1,3})[\s:=–-]+(?=${TRUCK}(?:\W*$|[,;]\s|\s+(?:na|and)\s))`,
  'giu',
);

/** "Line 2 (T 229 DFC) don't put it": what is left out needs no second name. */
const NAMED_AGAIN = new RegExp(
  String.raw`(\b(?:mi?stari|lines?|rows?)\s+\d{1,3})\s*\([^()]*\)(?=[\s,:–-]*${LEAVES.source})`,
  'gi',
);

const COUNTS = [/^(?:mbili|miwili|two|2)$/i, /^(?:tatu|mitatu|three|3)$/i, /^(?:nne|minne|four|4)$/i];
const COUNT = '(mbili|miwili|two|2|tatu|mitatu|three|3|nne|minne|four|4)';
/** "Hizo mbili za mwisho", "the last two lines", but not "the last 3 days" */
const AT_END = new RegExp(
  String.raw`\b(?<!(?:siku|wiki|miezi)\s)(?:(?:hizo|hizi|hiyo|zile|ile|the|mistari|lines)\s+)*(?:${COUNT}\s+(?:za|ya)\s+(mwisho|kwanza)|(last|first)\s+${COUNT}(?:\s+(?:lines|ones))?)\b(?!\s+(?:days|weeks|months))`,
  'i',
);

/** "Acha ya mwisho", "the last line before the total", but not "ya mwisho wa mwezi" */
const LAST =
  /(?<!\p{L})(?<!(?:mara|siku|wiki|mwezi|safari|salio|balance|time)\s+)(?:(?:mstari\s+)?[ywl]a\s+mwisho(?!\s+wa\s)(?:\s+kabla ya jumla)?|(?:the\s+)?last\s+(?:one|line|row|item)(?:\s+before the total)?)(?!\p{L})/giu;

const listOf = (numbers: readonly number[]) => `mstari ${numbers.join(' na ')}`;

function range(whole: string, word: string, first: string, last: string): string {
  const [from, count] = [Number(first), Number(last) - Number(first) + 1];
  if (count < 2 || count > MOST_IN_RANGE) return whole;
  return `${word} ${Array.from({ length: count }, (_, at) => from + at).join(' na ')}`;
}

/** Every way to number lines, as "mstari 2 na 3", where the list has these numbers. */
export function withNumbersSaid(words: string, known: readonly number[]): string {
  // "300 ni ya chai" tells an amount.
  const withName = (before: string, list = '') =>
    (list.match(/\d+/g) ?? []).every((number) => known.includes(Number(number))) ? `${before}mstari ` : before;
  const ofLine = (whole: string, number: string) => (known.includes(Number(number)) ? `mstari ${number}` : whole);
  return withOwnPlaces(words)
    .replace(LAST, (whole) => (known.length > 1 ? listOf(known.slice(-1)) : whole))
    .replace(SHORT, ofLine)
    .replace(BELOW_HEADING, ofLine)
    .replace(POSTS_LIST, withName)
    .replace(NUMBER_OF, '$1 ')
    .replace(RANGE, range)
    .replace(BARE_FIRST, withName)
    .replace(BARE_LAST, withName)
    .replace(ONLY_TRUCK, '$1 ni ')
    .replace(NAMED_AGAIN, '$1');
}

/** "Hizo mbili za mwisho" as "mstari 4 na 5" */
export function withEndsNumbered(words: string, known: readonly number[]): string {
  return words.replace(AT_END, (_, before?: string, place = '', placed = '', behind = '') => {
    const count = COUNTS.findIndex((each) => each.test(before ?? behind)) + 2;
    return listOf(/mwisho|last/i.test(place || placed) ? known.slice(-count) : known.slice(0, count));
  });
}
