import { OF_WEEK } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import type { KnownName } from '@/records/matching/mentions';
import { readRequest } from '../readRequest';

const NEED = String.raw`(?:(?:na|nina|tuna|ni|tu)(?:taka|omba|hitaji)|(?:i|we) (?:need|want|would like))(?!\p{L})`;
const DAY = `(?:leo|kesho|today|tomorrow|${OF_WEEK})`;
const WHEN = String.raw`${DAY}(?:\s+(?:asubuhi|mchana|jioni|usiku|morning|afternoon|evening))?(?!\p{L})`;
/** "Leo nahitaji …", "nahitaji leo …", "today I need …" */
const NEEDED_THEN = new RegExp(
  String.raw`(?<=(?:^|[.!?;])\W*(?:(?:na|basi|sasa|and|so|but|lakini)\s+)?)${WHEN}[\s,]+(?=${NEED})|(?<=${NEED}\s)${WHEN}\s+`,
  'iu',
);
/** "…, nazihitaji leo jioni", "… I need it by tomorrow" */
const NEEDS_IT = new RegExp(
  wrapped`
    [\s,.;]+(?:(?:na|nina|tuna)(?:i|zi|li|ya|ki|u)(?:hitaji|taka)|(?:i|we)\s+need\s+(?:it|them|this))\s+
    (?:(?:by|for|on|before|kabla\s+ya)\s+)?${WHEN}(?=\W*$)
  `,
  'iu',
);
/** "Nani yuko free tumpe T 783 DXA?", "which driver is available for T 676 DLG?": it has no driver yet. */
const FOR_TRUCK = new RegExp(
  wrapped`
    (?<=\b(?:nani|who|dereva|driver)\b.*\b(?:free|available|hana\s+(?:kazi|safari|gari)))[\s,]+
    (?:(?:ku|a)?(?:endesh|chuku)\p{L}+|(?:tu|ni)m?p\p{L}+|to\s+(?:drive|take)|for)\s+
    (?:(?:gari|lori|truck)\s+)?(?:t\s?)?\d{3}(?:\s?[a-z]{3})?(?=\W*$)
  `,
  'iu',
);
const MEETING = '(?:kikao|mkutano|ukaguzi|meeting|audit|presentation|appointment|call)';
/** "… for today's meeting", "… kwa ajili ya kikao cha bodi kesho" */
const FOR_MEETING = new RegExp(
  wrapped`
    (?:^|[\s,]+)(?:for|kwa(?:\s+ajili\s+ya)?|before|kabla\s+ya)\s+
    (?:(?:the|my|our|a|${DAY}['’]?s?|board|bodi)\s+)*${MEETING}
    (?:\s+(?:(?:na|with)\s+(?:the\s+)?(?:benki|bank|boss|bosi)))?
    (?:\s+(?:[cwy]h?a|chetu|wetu|on|in|the|bodi|board|asubuhi|mchana|jioni|morning|afternoon|evening|${DAY}))*
    (?=\W*$|[,.;]|\s+(?:${NEED}|(?:naomba|nipe|give|send|show|please)(?!\p{L})))
  `,
  'iu',
);

/** The day of the meeting chooses no records. */
export const withoutMeeting = (words: string) => words.replace(FOR_MEETING, '').replace(/^[\s,.]+/, '');

const AHEAD = /^(?:kesho|tomorrow)/i;

/** When something is needed is no limit of what is asked. Without a name beside it, "leo nataka gharama" may mean those of today. */
export function withoutWhenNeeded(typed: string, names: readonly KnownName[]): string {
  const words = typed.replace(NEEDS_IT, '').replace(FOR_TRUCK, '');
  const [when = ''] = NEEDED_THEN.exec(words) ?? [];
  if (!when) return words;
  const rest = words.replace(NEEDED_THEN, '');
  const read = readRequest(rest, names);
  const isLimited = read.names.length + read.plates.length + read.numbers.length + read.periods.length > 0;
  return AHEAD.test(when) || isLimited ? rest : words;
}
