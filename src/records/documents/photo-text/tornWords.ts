import { saysWhatFigureIs } from './spoiledWords';

const DAY = /^\d{1,2}\/\d{1,2}\/(?:20)?\d\d$/;
const CODE_OF_WALLET = /^[A-Z]{2}\d{6}\.\d{4}\.[A-Z][A-Z\d]{5}(?:\.[A-Z][a-z]+)?$/;
/** "Kumb: HL" and "-0370": the number of an invoice */
const TORN_AT_DASH = /^(?!TZS|TSH|USD)[A-Z]{2,5}(?:-\n|\n-)\d{3,}$/;
/** "Utambulisho wa muamala: 1" and "760871243" */
const ENDS_IN_LABEL = /\b(?:muamala|kumb(?:ukumbu)?|transaction|ref(?:erence)?|id|no|namba)\W*[.:]\W*$/i;
const BEHIND_LABEL = /\b(?:ref(?:erence)?|id|no|kumb(?:ukumbu)?)\W*$/i;
const GROUPED = /^[1-9]\d{0,2}(?:,\d{3})+(?:\.\d\d)?$/;
const BEHIND_CURRENCY = /\b(?:tzs|tshs?)\W{0,2}$/i;
const OF_MESSAGE =
  /^(?:imethibitishwa|muamala|kumbukumbu|tarehe|ume(?:tuma|lipa|pokea|toa|weka)|tzs|tshs?|kwa|kwenda|kutoka|lipa|namba)$/i;
/** "Salio TSH 1,208,475.29/12/2026 07:21": a sentence ends, and the next begins with its day. */
const END_BEFORE_DAY = /(?<=\d\.)(?=\d{1,2}\/\d{1,2}\/20\d\d(?!\d))/g;

interface Joint {
  /** What stands before the last word of the line above. */
  readonly above: string;
  readonly before: string;
  readonly behind: string;
}

/** Put together, both ends make something that is known. */
function isKnownWhole({ above, before, behind }: Joint): boolean {
  const whole = (before + behind).replace(/[^a-z\d]+$/i, '');
  const [, currency = '', begun = ''] = /^([a-z]*\W?)(\d.*)$/i.exec(before) ?? [];
  const isAmount =
    GROUPED.test(whole.slice(currency.length)) && !GROUPED.test(begun) && BEHIND_CURRENCY.test(above + currency);
  const isWord = before !== whole && (saysWhatFigureIs(whole) || OF_MESSAGE.test(whole));
  const isCurrency = /^t[sz]?$/i.test(before) && /^(?:tzs|tshs?)\d/i.test(whole);
  const isNumber = /^\d{8,20}$/.test(whole) && ENDS_IN_LABEL.test(above);
  const isCode = CODE_OF_WALLET.test(whole) || TORN_AT_DASH.test(`${before}\n${behind}`);
  // No line begins so: "Tsh1,200" and ",000.00".
  const isRest = /\d$/.test(before) && /^[,.]\d/.test(behind);
  return isAmount || isRest || isWord || isCurrency || isNumber || isCode || DAY.test(whole);
}

/** Nothing is missing behind it: "1,208,916.00.", "29/12/2026", "71880214." */
const IS_ENDED =
  /^\D*(?:\d{1,3}(?:,\d{3})*\.\d\d|\d{1,2}([/.-])\d{1,2}\1(?:20)\d\d|20\d\d-\d\d-\d\d|\d{1,2}:\d\d(?::\d\d)?|\d+[.)]+)\W*$/;
const BEGINS_WITH_DAY = /^(?:\d\d([/.-])\d\d\1|20\d\d-\d\d-)\d/;

/** "2" and "6122914", "4," and "500", "K" and "umbukumbu": where a screen breaks its words anywhere, these are one, too. */
function isTornFigure({ above, before, behind }: Joint): boolean {
  const isFigure =
    /\d[,./:-]?$/.test(before) && /^[,./:-]?\d/.test(behind) && !IS_ENDED.test(before) && !BEGINS_WITH_DAY.test(behind);
  const isCode = /^[A-Z\d]{2,}$/.test(before) && /^(?=\D*\d)[A-Z\d]+\W*$/.test(behind) && BEHIND_LABEL.test(above);
  return isFigure || isCode || (/^[A-Z]$/.test(before) && /^[A-Za-z]{2}/.test(behind));
}

function withJoined(text: string, isTorn: (joint: Joint) => boolean): string {
  const lines: string[] = [];
  for (const line of text.split('\n')) {
    const last = lines.at(-1) ?? '';
    const [before = ''] = /\S+$/.exec(last) ?? [];
    const [behind = ''] = /^\S+/.exec(line) ?? [];
    const above = `${lines.at(-2) ?? ''}\n${last.slice(0, last.length - before.length)}`;
    if (before && behind && isTorn({ above, before, behind })) lines[lines.length - 1] = last + line;
    else lines.push(line);
  }
  return lines.join('\n');
}

const IS_MESSAGE = /\b(?:imethibitishwa|confirmed|ume(?:tuma|lipa|pokea|toa|weka)|you have|dear)\b/i;

/** "kwenda |" above "RINGA ROADSIDE": at the end of a line, photos take an "I" for its edge. */
const EDGE_OF_NAME = /(?<=[a-z] )\|(?=\n[A-Z]{3})/g;

/** "S alio lako ni", where a photo has seen a blank within the word */
const IN_TWO = /(?<!\p{L})(\p{L}{1,9}) (?=(\p{L}{1,9})(?!\p{L}))/gu;
const LEAST_LETTERS = 5;

function withoutBlanksWithin(text: string): string {
  return text.replace(IN_TWO, (parts, begun: string, end: string) => {
    const isWord = begun.length + end.length >= LEAST_LETTERS && saysWhatFigureIs(begun + end);
    return isWord && !saysWhatFigureIs(begun) && !saysWhatFigureIs(end) ? begun : parts;
  });
}

/** A telephone with large letters breaks the words of a message anywhere: "Tsh 79" and "2,500", "Sa" and "lio". */
export function withTornWords(printed: string): string {
  const text = withoutBlanksWithin(printed.replace(END_BEFORE_DAY, ' ').replace(EDGE_OF_NAME, 'I'));
  const known = withJoined(text, isKnownWhole);
  return known !== text && IS_MESSAGE.test(known) ? withJoined(known, isTornFigure) : known;
}
