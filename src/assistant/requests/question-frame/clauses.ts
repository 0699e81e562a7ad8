import { COST_TYPES } from '../../answers/records/expenses';
import { beginsWithVerb } from '../../language/commandWords';
import { ANY_MONTH_PATTERN } from '../../reading/readReplyDate';
import type { Meaning } from '../meanings';
import type { UnderstoodRequest } from '../readRequest';

/** Cost of a reading that is ruled out. */
export const EXCLUDED_READING_COST = 3;

/** A part of a message that may be a question. */
export interface Clause {
  readonly from: number;
  readonly to: number;
  /** True if it says why somebody asks, as in "ili …" (so that …). */
  readonly isReason: boolean;
}

const STOPS = /(?<=[.;!?\n])\s+|(?<=[,:])\s+|\s+(?=[–—-]\s)/g;
const BECAUSE =
  '(?:maa?na|ili|kwa ?sababu(?! ya\\b(?! ku))|kwani|kwa kuwa|kwa vile|because|so that|so i|so we|before (?:i|we)|kabla (?:sija|haja|hatuja)\\w+)\\b';
/** What an answer is needed for, as in "for the auditor" and "before my meeting". These aren't dates. */
const PURPOSE = `(?:(?:kabla|baada) ya|kwa ajili ya|before (?:my|our|the|his|her)|after (?:my|our|the|all)|for (?:my|our|the|a|his|her) (?:meeting|boss|auditors?|bank|report|file|records?))(?!\\s+(?:end|start|beginning|month|week|year|deadline|mwisho|mwaka|miezi|tarehe|mwezi|wiki|siku|saa|\\d|${ANY_MONTH_PATTERN}))\\b`;
/**
 * What the user wants to do, as in "nataka kumlipa" (I want to pay him). "Nataka kujua" (I want to know) begins a
 * question.
 */
const WANTS =
  'ni(?:m|wa)[a-z]{2,}[eiu]\\b|(?:na|tuna|nina)taka ku(?:m|wa)?(?:pa|lip|pig|pang|jib|elez|ongel|andik|pelek|tum|fany|nunu)';
const reasons = (...forms: readonly string[]) => ({
  begin: new RegExp(`\\s+(?=(?:${forms.join('|')}))`, 'gi'),
  is: new RegExp(`^\\W*(?:${forms.join('|')})`, 'i'),
});
const REASONS = reasons(BECAUSE, WANTS);
const WITH_PURPOSES = reasons(BECAUSE, WANTS, PURPOSE);
const JOINTS =
  /(?<=\b(?:kujua|kwamba|to know))\s+|\s+(?=(?:na(?!\s+nani\b)|and|je|hebu|naomba|lakini|ila|but|halafu|alafu|kisha|then|please|can you|could you|i (?:need|want|would like) to|ninachotaka)\b)/gi;
const MOST_CLAUSES = 9;

/**
 * Splits a message at punctuation and reasons, and at words such as "and" if there are few parts. Purposes such as "for
 * the auditor" may be words of a record, and are only split off with `isFreely`.
 */
export function splitIntoClauses(words: string, isFreely: boolean): readonly Clause[] {
  const why = isFreely ? WITH_PURPOSES : REASONS;
  const cutAt = (...forms: readonly RegExp[]) => {
    const cuts = forms.flatMap((form) =>
      [...words.matchAll(form)].map(({ 0: gap, index }) => ({ end: index, start: index + gap.length })),
    );
    const inOrder = cuts.sort((a, b) => a.start - b.start).filter(({ start }, at, all) => start !== all[at - 1]?.start);
    return [{ end: 0, start: 0 }, ...inOrder].map(({ start }, at): Clause => {
      const to = inOrder[at]?.end ?? words.length;
      return { from: start, to, isReason: why.is.test(words.slice(start, to)) };
    });
  };
  const all = cutAt(STOPS, why.begin, JOINTS);
  return all.length <= MOST_CLAUSES ? all : cutAt(STOPS, why.begin);
}

const ASKS: readonly Meaning[] = ['count', 'amount', 'which', 'who', 'where', 'when', 'howLong'];
/** These say nothing by themselves. */
const SAYS_LITTLE: readonly Meaning[] = ['that', 'or'];

const asks = ({ says, words }: UnderstoodRequest) =>
  ASKS.some((said) => says.has(said)) || words.includes('?') || beginsWithVerb(words);

/** Verbs that tell what happened, as in "nimekaa na meneja" (I'm sitting with the manager). */
const TELLS =
  /(?<!\p{L})(?!(?:mkataba|kampuni|taarifa|nafasi|karatasi|taratibu|kawaida|nakala|kanuni|tabia)(?!\p{L}))(?:siku(?!kuu|moja)\p{L}{3,}a|niki\p{L}{3,}|(?:ha|si)?(?:ni|u|a|tu|m|wa|i|zi|li|ya)?(?:me|mesha|li|na|ta|ja|ka|nge)(?!y[oe]\p{L}|cho|vyo|po(?!te)|zo|lo\p{L}|ko|mo)\p{L}{3,}[aeiu]|(?:i|we|he|she|they|it|there)(?:['’](?:m|re|s|ve|ll))?\s+\p{L}+|(?:(?:yu|wa)[kp]o|nina|is|are|was|were|has|have|had|said|says|told|called|wants?|needs?|think|heard|keeps?|kept))(?!\p{L})/iu;

/** Words that change the question, as in "sio za Twiga" (not Twiga's). */
const CHANGES =
  /\b(?:bila|without|isipokuwa|ispokuwa|except|excluding|kasoro|minus|ukitoa|ukiacha|sio|siyo|not|badala|instead|au|or)\b/i;

/** True for "…, not what they owe", which only says what isn't asked. */
export function isExcludedQuestion({ words, names, plates, numbers, periods }: UnderstoodRequest): boolean {
  const isOfRecords = names.length + plates.length + numbers.length + periods.length > 0;
  return /^\W*(?:and\s+|na\s+)?(?:not|sio|siyo|wala)\b/i.test(words) && !isOfRecords;
}

/** Cost of ignoring a clause, because it only tells something. */
export function calculateIgnoredClauseCost(
  read: UnderstoodRequest,
  isReason: boolean,
  isFirst: boolean,
  isFreely: boolean,
): number {
  const { words, says, left, names, plates, numbers, periods } = read;
  const isOfRecords = names.length + plates.length + numbers.length + periods.length > 0;
  const said = [...says].filter((each) => !SAYS_LITTLE.includes(each));
  const isPolite = !isOfRecords && said.length === 0 && left.length === 0;
  if (isPolite) return 0;
  // "Niambie biashara ikoje: …" (tell me how business is: …) only introduces the question.
  if (isReason || (isExcludedQuestion(read) && !isFirst) || words.trimEnd().endsWith(':')) return 0.3;
  if (asks(read) || CHANGES.test(words) || left.some((word) => /\d/.test(word))) return EXCLUDED_READING_COST;
  // "Diesel tu" (only diesel) narrows the question, so it can't be ignored.
  if (COST_TYPES.some((type) => says.has(type)) && !TELLS.test(words)) return EXCLUDED_READING_COST;
  if (TELLS.test(words)) return 0.5;
  // "Before my meeting at two" can be ignored, but not "mambo ya kuzingatia …" (things to consider …).
  const isSubject = isFreely && left.length > 0;
  return isFirst && !isOfRecords && !isSubject && said.length === 0 ? 0.8 : EXCLUDED_READING_COST;
}
