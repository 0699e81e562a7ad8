import { collapseWhitespace } from '../language/phrases';
import { readMentionedAmounts } from './mentionedAmounts';

const NOTE =
  /(?:^|[\s,;.])(?:(?:the\s+)?(?:reason|purpose|notes?|description)\s+to|maelezo|(?<!\b(?:credit|debit|delivery)\s)notes?|description|kumbuka|kumbukumbu|(?:reason|sababu|purpose|kusudi)(?=\s*:|\s+(?:iwe|should be)\b)|(?:and\s+)?(?:it|this|that)\s+should\s+(?:read|say))\b\s*(?:that\s+it(?:['’]s| is| was)\s+(?:for\s+)?)?(?:(?:kuwa|kwamba|ni|iwe|yawe|[iy]a?(?:andikwe|someke)|should (?:read|say|be))\b\s*)*[:–—-]*\s*([\s\S]*)$/i;

/** The reference of a receipt or a transfer at the end of a message becomes the note: "ref TT88921". */
const REFERENCE =
  /(?:^|[\s,;.])((?:ref|reference|voucher|rejea|risiti|receipt|stakabadhi)\b\.?\s*(?:(?:no|namba|number)\b\.?)?\s*[:#-]?\s*[\w/-]*\d[\w/-]*)$/i;

/** "Put that in the note too" contains no note. */
const ONLY_TOO = /^(?:too|also|as well|pia|please|tafadhali)\W*$/i;
const QUOTED = /^["'‘“]([^"'’”]*)["'’”]$/;

export interface NoteAndRest {
  readonly note: string | null;
  /** The reply without its note. Read names, amounts and dates only from here. */
  readonly rest: string;
}

/** Splits off the note at the end of a reply: "mafuta" (fuel) in "kiasi 500000 maelezo mafuta". */
export function readNote(words: string): NoteAndRest {
  const found = NOTE.exec(words) ?? REFERENCE.exec(words.trim());
  const note = collapseWhitespace(found?.[1] ?? '').replace(QUOTED, '$1');
  return found && note && !ONLY_TOO.test(note)
    ? { note, rest: words.slice(0, found.index).trim() }
    : { note: null, rest: words.trim() };
}

const PURPOSE = /\bkwa ajili ya\s+(?=\S)/i;
/** Matches where a purpose ends and the order continues, such as at "kutoka" (from) or "tarehe" (date). */
export const PURPOSE_END =
  /[,;]|(?<!\b(?:[ywz]a|of|kwenda))\s+(?=(?:kiasi|amount|tarehe|date|kutoka|from|kwenda|to|benki?|bank|akaunti|account|supplier|leo|jana|today|yesterday|month|mwezi)\b)/i;

/** Index where the purpose ends. It also ends before the amount, if the order hasn't named one yet. */
function endOfPurpose(words: string, from: number): number {
  const amounts = readMentionedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  const next = amounts.some((amount) => amount.to <= from) ? undefined : amounts.find((amount) => amount.from >= from);
  const text = words.slice(from, next?.from);
  const [purpose = ''] = text.split(PURPOSE_END);
  return from + purpose.length;
}

/**
 * Like `readNote`, but also reads a purpose after "kwa ajili ya" (for). Use it where that phrase can't introduce a
 * name.
 */
export function readNoteOrPurpose(words: string): NoteAndRest {
  const { note, rest } = readNote(words);
  const opening = PURPOSE.exec(rest);
  if (!opening) return { note, rest };
  const from = opening.index + opening[0].length;
  const end = endOfPurpose(rest, from);
  const left = collapseWhitespace(`${rest.slice(0, opening.index)} ${rest.slice(end)}`);
  return { note: note ?? collapseWhitespace(rest.slice(from, end)), rest: left };
}
