import { beginsWithCommand } from '@/assistant/language/commandWords';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { hasQuestionWord, isAssistantQuestion } from '@/assistant/language/questionTests';
import { newPartiesIn } from '@/assistant/requests/pages-forms/newPartyRequest';
import { HAPPENED } from '@/assistant/requests/reader/askedDays';
import { wrapped } from '@/core/text/wrapped';

/** "Expired by then" is a time, and joins nothing. */
const JOINER =
  /(?<!\b(?:by|until|till|since|before|back))\s+(?:and then|na pia|baadaye|halafu|kisha|then|pia|;\s*|\+\s+(?=(?:toa|export|fanya|nipe|lipa|tuma|hamisha|nitumie|amri)))/i;
const JOINED = /^(?:na|and|pia|also)\s+/i;
const JOINER_AT_END = /(?:\s+(?:and then|and|na|baadaye|halafu|kisha|then|pia|also|;|\+|—|-))+\s*$/i;
const MOST_REQUESTS = 5;
/** What follows is the user's note, whatever it says. */
const NOTE = /\b(?:maelezo|note|description|kumbuka)\b/i;

function piecesOf(text: string): readonly string[] {
  return text
    .trim()
    .split(JOINER)
    .map((piece) => piece.replace(JOINED, '').trim())
    .filter((piece) => piece.length >= 4);
}

/** The commands that somebody has chained in one message; null for a single one. */
export function splitCompoundCommand(text: string): readonly string[] | null {
  const pieces = text.trim().length < 12 ? [] : piecesOf(text);
  return pieces.length < 2 ? null : pieces.slice(0, MOST_REQUESTS);
}

export function isCompoundCommand(text: string): boolean {
  return splitCompoundCommand(text) !== null;
}

export function formatCompoundProgress(index: number, total: number, command: string): string {
  return `Hatua ${index + 1}/${total}: ${command}`;
}

/** "…, halafu na jumla chini": what has been asked for ends with its sum anyway. */
const SUM_BELOW =
  /[\s,]+(?:(?:and then|halafu|kisha|then|na|and|pia)\s+)+(?:(?:the|grand)\s+)*(?:jumla|total)(?:\s+(?:kuu|yake|yao|yote|zote|chini|mwishoni|(?:at the )?(?:end|bottom)|below))*\W*$/i;

/** "…, halafu nikasahau. Ombi lake ni la ngapi?" goes on with the tale: the question is another sentence. */
function isRequestOfItsOwn(piece: string): boolean {
  const [first = ''] = piece.split(/(?<=[.!?:])\s/, 1);
  return beginsWithCommand(piece) || isAssistantQuestion(first);
}

/** The requests of a message in the user's own words. Joining words in a name or a note part nothing. */
export function requestsIn(typed: string): readonly string[] {
  const words = isCompoundCommand(typed) ? typed.replace(SUM_BELOW, '') : typed;
  const asked = words.split(/(?<=\?)\s+/).map((question) => question.replace(JOINED, ''));
  const areQuestions = asked.length > 1 && asked.every((question) => question.endsWith('?'));
  // "Tumetoa invoice ngapi Septemba? Gharama ni ngapi?": the days of the first are also those of the others.
  const [ofDays, ...others] = asked.map((question) => periodPlacesIn(question).length > 0);
  const shareDays = ofDays && !others.some(Boolean);
  return areQuestions && !shareDays ? asked : (newPartiesIn(words) ?? chainedIn(words));
}

/**
 * "Na T 726 DLK pia gharama …", "naomba pia jumla …", "mteja anataka kujua pia, …": "pia" belongs to what stands before
 * it, and joins nothing.
 */
const ALSO_FOR = new RegExp(
  wrapped`
    ^(?:
      (?:na|and)\s+(?:[yz]a\s+)?(?:\S+\s+){1,3}|[a-z]\s?\d{3}\s?[a-z]{3}\s+|
      (?:tafadhali\s+)?(?:naomba|nataka|nahitaji|nipe|niambie|nionyeshe)\s+|
      [^,.;?]*\b(?:a|wa)na(?:taka|omba|uliza)\s+(?:ku(?:jua|ona|fahamu|uliza)\s+)?
    )pia\s*$
  `,
  'i',
);

/** "Tumetumia kiasi gani, halafu tumepokea kiasi gani Novemba?": what happened is asked of that month both times. */
function askOfOneTime(requests: readonly string[]): boolean {
  const dated = requests.filter((request) => periodPlacesIn(request).length > 0);
  return (
    dated.length === 1 &&
    requests.length > 1 &&
    requests.every((request) => hasQuestionWord(request) && HAPPENED.test(request))
  );
}

function chainedIn(words: string): readonly string[] {
  if (!isCompoundCommand(words)) return [words];
  const note = words.search(NOTE);
  const pieces = piecesOf(note < 0 ? words : words.slice(0, note));
  const starts: number[] = [];
  let from = 0;
  for (const piece of pieces) {
    const at = words.indexOf(piece, from);
    const isApart = !ALSO_FOR.test(words.slice(starts.at(-1), at));
    if (starts.length === 0 || (isApart && isRequestOfItsOwn(piece))) starts.push(starts.length === 0 ? 0 : at);
    from = at + piece.length;
  }
  const requests = starts.map((start, index) =>
    words
      .slice(start, starts[index + 1])
      .replace(JOINER_AT_END, '')
      .trim(),
  );
  return askOfOneTime(requests) ? [words] : requests;
}
