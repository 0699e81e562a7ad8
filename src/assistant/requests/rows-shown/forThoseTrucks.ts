import { eachOneAsked, requestsBefore } from '@/assistant/requests/follow-ups/allOfThem';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { KIND_OF_NAME } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';

const TRUCKS = '(?:ma)?(?:gari|lori)|trucks|lorries';
const THOSE = 'hizo|hizi|hayo|haya|zile|yale|those|these';
/** "Morogoro Diesel Clinic wanatudai ngapi kwa hizo gari?", "… for the trucks on that list" */
const FOR_THOSE = new RegExp(
  wrapped`
    (?<!\p{L})(?:kwa|kwenye|[yz]a|for|on|of)\s+(?:
      (?:${THOSE})\s+(?:${TRUCKS})|(?:${TRUCKS})\s+(?:${THOSE})|
      (?:the\s+)?(?:${TRUCKS})\s+(?:(?:za|ya)\s+)?(?:kwenye|katika|on|in)\s+(?:(?:hiyo|hii|ile|that|the|this)\s+)?(?:list|lista|orodha)
    )(?!\p{L})
  `,
  'iu',
);

/** The trucks of the last answer that has told several, or those that were asked for one by one. */
function trucksTold(before: AskedBefore): readonly string[] {
  const all = [...requestsBefore(before), before];
  const oneByOne = [3, 2].flatMap((count) => (all.length >= count ? (eachOneAsked(all.slice(-count)) ?? []) : []))[0];
  if (oneByOne && oneByOne.plates.length > 1) return oneByOne.plates;
  const told = all.toReversed().map(({ plates, shown }) => (plates.length > 1 ? plates : (shown?.plates ?? [])));
  return told.find(({ length }) => length > 1) ?? [];
}

/**
 * What a firm claims "for those trucks" is asked of these alone, and never answered with all that it claims: where nobody knows
 * which trucks they are, the question is passed on.
 */
export function withTrucksPointedAt(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const isOfFirm = read.names.some(({ meant, also = [] }) =>
    [...meant, ...also].some(({ kind }) => KIND_OF_NAME[kind] !== undefined),
  );
  const [pointed] = FOR_THOSE.exec(read.words) ?? [];
  if (!pointed || !isOfFirm || read.plates.length + read.numbers.length > 0) return read;
  const plates = before ? trucksTold(before) : [];
  if (plates.length === 0) return { ...read, left: [...read.left, pointed] };
  const says = new Set([...read.says].filter((said) => said !== 'that' && said !== 'trucks'));
  return { ...read, plates, says, pointsBack: false };
}
