import { beginsWithCommand } from '../language/commandWords';
import { isAssistantQuestion } from '../language/questionChecks';
import { splitNewPartyCommand } from './newParty';

const JOINER =
  /\s+(?:and then|na pia|baadaye|halafu|kisha|then|pia|;\s*|\+\s+(?=(?:toa|export|fanya|nipe|lipa|tuma|hamisha|nitumie|amri)))/i;
const JOINED = /^(?:na|and|pia|also)\s+/i;
const JOINER_AT_END = /(?:\s+(?:and then|and|na|baadaye|halafu|kisha|then|pia|also|;|\+|—|-))+\s*$/i;
const MOST_REQUESTS = 5;
/** Everything after these words is the user's note. */
const NOTE = /\b(?:maelezo|note|description|kumbuka)\b/i;

function piecesOf(text: string): readonly string[] {
  return text
    .trim()
    .split(JOINER)
    .map((piece) => piece.replace(JOINED, '').trim())
    .filter((piece) => piece.length >= 4);
}

/** Splits a message into its commands. Null if there is only one. */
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

function isRequestOfItsOwn(piece: string): boolean {
  return beginsWithCommand(piece) || isAssistantQuestion(piece);
}

/** The requests in a message, as the user wrote them. An "and" within a name or a note doesn't split them. */
export function splitCompoundRequest(words: string): readonly string[] {
  const asked = words.split(/(?<=\?)\s+/).map((question) => question.replace(JOINED, ''));
  const areQuestions = asked.length > 1 && asked.every((question) => question.endsWith('?'));
  return areQuestions ? asked : (splitNewPartyCommand(words) ?? chainedIn(words));
}

/** In "na T 726 DLK pia gharama …" (and T 726 DLK's costs, too), "pia" (too) doesn't begin a new request. */
const ALSO_FOR = /^(?:(?:na|and)\s+(?:\S+\s+){1,3}|[a-z]\s?\d{3}\s?[a-z]{3}\s+)pia\s*$/i;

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
  return starts.map((start, index) =>
    words
      .slice(start, starts[index + 1])
      .replace(JOINER_AT_END, '')
      .trim(),
  );
}
