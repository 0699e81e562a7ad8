import { exceptionsFirst } from '@/assistant/reading/left-out/leavesOut';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { toldTownIn } from '@/assistant/reading/names/toldTown';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isTown } from '../answers/logistics/places';
import { anywhere, tidy } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import type { AssistantAction } from '../requests/assistantAction';
import { readRequest } from '../requests/readRequest';
import { deedsTold } from './roadDeeds';

type Position = AssistantAction<'post_position'>['positions'][number];

const INSTEAD =
  /^(?:(?:hapana|no|sio|siyo|bado|still|weka|ni|at|in|is|it's|basi|(?:yu|i|li|ya|zi|wa|tu|ni)[kp]o|(?:ame|ime|lime)fika)\b[\s,.:-]*)*/i;

/** "Bado hajafika huko, yupo Mlandizi": behind a no, only where it is counts. */
const NOT_THERE =
  /^[^\d?]*\b(?:bado|ha\w*ja\w+|sio|siyo|hayupo|hayuko|haipo|haiko|not)\b[^\d?]*[,.;]\s*(?=(?:yu|i|li)[kp]o\b|(?:he|it)(?:['’]s| is)\b)/i;

/** "Nimekosea, sio Mbeya ni Iringa" */
const NOT_BUT = /^.*\b(?:sio|siyo|not)\s+[^.,;]+?[\s,]+(?:ni|bali|but|it['’]s)\s+([^.,;]+).*$/is;
/** "Dodoma, sio Morogoro" */
const WHERE_NOT = /\b(?:sio|siyo|not)\s+[^.,;]+/gi;

/** "619 sio Mbeya ni Iringa": one of several trucks is named by its digits. */
function namedIn(reply: string, positions: readonly Position[]) {
  const named = positions.flatMap((position) => {
    const [, digits = '', letters = ''] = /(\d{3})\s*([a-z]{3})/i.exec(position.plate) ?? [];
    const called = new RegExp(`\\bt?\\s?${digits}\\s?(?:${letters})?\\b`, 'i');
    return digits && called.test(reply) ? { position, rest: tidy(reply.replace(called, ' ')) } : [];
  });
  const [only, another] = positions.length === 1 ? positions : [];
  return named.length === 1 ? named[0] : only && !another ? { position: only, rest: reply } : undefined;
}

/** What somebody says on the way to the right town tells nothing else: "ooh samahani, nimekosea, ni …". */
function saysNothing(words: string): boolean {
  const { says, left, names, plates, periods } = readRequest(words);
  const isOfRecords = names.length + plates.length + periods.length > 0 || left.some((word) => /\d/.test(word));
  return !isOfRecords && [...says].every((said) => said === 'that' || said === 'drivers') && !hasQuestionWord(words);
}

/** The town that a reply names, where it speaks of nothing else. */
function onlyTownIn(reply: string): string | null {
  const words = tidy(reply.replace(/[.,!]+/g, ' ')).split(' ');
  const at = words.findIndex((word, place) => isTown(word) || isTown(words.slice(place, place + 2).join(' ')));
  const town = words.slice(at).join(' ');
  return at >= 0 && isTown(town) && saysNothing(words.slice(0, at).join(' ')) ? town : null;
}

const IS_MISTAKEN = anywhere('nimekosea, samahani, sio, siyo, hapana, sorry, wrong, not, no, mistake, my mistake');

/** "Nimekosea, ni T 126 DEF ndo inashusha": what was told is so of another truck. */
function ofOtherTruck(action: AssistantAction<'post_position'>, reply: string) {
  const [position, ...further] = action.positions;
  const [plate, another] = platePlacesIn(reply).flatMap((said) => (said.plate === position?.plate ? [] : said.plate));
  const isOnlyTruck = IS_MISTAKEN.test(reply) && !/\?/.test(reply) && !toldTownIn(reply);
  return position && plate && !another && further.length === 0 && isOnlyTruck
    ? { ...action, positions: [{ ...position, plate }] }
    : null;
}

const STATUS = /\s*\([^()]*\)$/;

/** What a yes tells besides of the one truck that waits: "ndio, ameondoka anaelekea Dodoma". */
function toldWithYes({ positions }: AssistantAction<'post_position'>, reply: string) {
  const { says, rest } = readOpening(reply);
  const [position, another] = positions;
  const isOfIt = says === 'yes' && /\p{L}/u.test(rest) && !reply.includes('?') && platePlacesIn(reply).length === 0;
  const town = position?.place.replace(STATUS, '');
  const told = position && !another && isOfIt ? deedsTold(`${position.plate} ipo ${town}, ${rest}`) : null;
  return told && { ...told, isSame: !told.isDoing && told.place === town };
}

/** "Ndio, anapumzika", "yes, he just called me": it is there, whatever it does. */
export const agreesToPosition = (action: AssistantAction<'post_position'>, reply: string): boolean =>
  toldWithYes(action, reply)?.isSame === true;

const withLeftOutFirst = exceptionsFirst(String.raw`T \d{3} [A-Z]{3}`);

const THE_FIRST = /(?<!\p{L})(?:[yl]a\s+(?:kwanza|awali|juu)|first|other)(?!\p{L})/iu;

/** "T 491 DFG ipo Tunduma? Hapana, bado Mbeya, iache": what is left alone is another truck, and not what waits. */
function leavesOtherAlone({ positions }: AssistantAction<'post_position'>, reply: string): boolean {
  const named = platePlacesIn(reply).map(({ plate }) => plate);
  return (
    named.length > 0 &&
    !positions.some(({ plate }) => named.includes(plate)) &&
    !THE_FIRST.test(reply) &&
    withLeftOutFirst(reply) !== reply
  );
}

/** "Hapana, bado yupo Chalinze" puts right where the truck is; null for any other reply. */
export function correctedPosition(
  action: AssistantAction<'post_position'>,
  reply: string,
): AssistantAction<'post_position'> | null {
  if (leavesOtherAlone(action, reply)) return action;
  const ofOther = ofOtherTruck(action, reply);
  if (ofOther) return ofOther;
  const told = toldWithYes(action, reply);
  if (told && !told.isSame) {
    return { ...action, positions: action.positions.map((each) => ({ ...each, place: told.place })) };
  }
  const { position, rest = '' } = namedIn(reply, action.positions) ?? {};
  const place = onlyTownIn(
    rest.replace(NOT_BUT, '$1').replace(NOT_THERE, '').replace(WHERE_NOT, '').replace(INSTEAD, ''),
  );
  if (!position || !place || reply.includes('?')) return null;
  return { ...action, positions: action.positions.map((each) => (each === position ? { ...each, place } : each)) };
}
