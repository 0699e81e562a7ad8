import { asksWhere } from '@/assistant/language/report-requests/truckLocationRequest';
import { toldTownIn } from '@/assistant/reading/names/toldTown';
import { turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { canMutateByRole } from '@/core/roles/roles';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { withBegunPlates, withTruckOfDriver, withWholePlates } from '../lists/wholePlates';
import { confirmOrRun } from '../requests/answerRequest';
import { askToConfirm } from '../turn/draftSlots';
import { finalizeTurnResult } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { positionsIn, type ToldPosition, tellsPosition } from './positionReport';
import { NO_RIGHT, postPosition, withoutTrip } from './postPosition';
import { deedsTold } from './roadDeeds';
import { withTownsOfSites } from './siteOfTown';

/** "Mniwekee position …", "hamisha position …", but neither "usisasishe" nor "nimeweka". */
const ORDERS =
  /\b(?:(?:[mu]|tu|ku)?(?:ni|tu|i)?(?:wek|sasish|hamish|badilish|rekebish|sogez)(?:a|e|ea|ee|eni)|update|set|post)\s+(?:\S+\s+){0,4}?position\b/i;
const NO_PLACE = anywhere(
  'free, wazi, tayari, online, offline, salama, sawa, mbovu, njiani, safarini, barabarani, likizo, likizoni, kazini, leave',
);

/** "… na gari liko salama", "all fine": it says nothing of where the truck is. */
const ALL_WELL = new RegExp(
  wrapped`
    [\s,.]+(?:(?:na|and)\s+)?(?:(?:gari|lori|truck|mzigo|dereva|driver|kila kitu|everything)\s+)?
    (?:(?:li|i|yu|u|ki)ko|is|all)\s+(?:salama|sawa|poa|vizuri|fine|ok|okay|safe|well|good)\W*$
  `,
  'i',
);

/** "…, iandike", "update position yake": what was told shall be noted. */
const NOTE_IT = new RegExp(
  wrapped`
    [\s,.;]+(?:(?:na|and|basi|naomba|tafadhali|please)\s+)*(?:
      i?(?:andik|rekodi|wek|sasish|rekebish|sahihish)(?:a|e|i)?|(?:can|could) you (?:update|record|post|save|note)|
      (?:u?(?:i|zi|wa))?update|badilisha|record|post|save|note
    )(?:\s+(?:
      it|that|those|hiyo|hilo|hizo|hivyo|hapo|his|its|both|all|of|them|zote|mbili|tatu|two|three|please|positions?|
      location|yake|yao|zake|zao|kwenye|mfumo|sasa|now
    ))*
    \W*$
  `,
  'i',
);

const WHICH_TRUCK = 'Sijaweka position bado: namba hiyo ni ya lori zaidi ya moja. Gusa ile unayomaanisha hapa chini.';

function withoutWellBeing(words: string): string {
  const rest = words.replace(ALL_WELL, '');
  return tellsPosition(rest) ? rest : words;
}

/** "Sasisha position ya lori T 125 DEF kuwa Morogoro" posts at once where the truck is. */
export async function updateTruckPosition(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  const { token, role } = options;
  const named = await withWholePlates(turn.words, token);
  const meant = hasQuestionWord(named) || asksWhere(named) ? [named] : await withBegunPlates(named, token);
  const [typed = named] = meant;
  const ofTruck = hasQuestionWord(typed) ? typed : await withTruckOfDriver(typed, token);
  const said = withoutWellBeing(ofTruck.replace(NOTE_IT, ''));
  const words = token ? await withTownsOfSites(said, token) : said;
  const isOrder = ORDERS.test(words);
  const isTold = isOrder || tellsPosition(words, session.conversationMemory.lastActionKind);
  const told = isTold ? besideOthers(positionsIn(words), session) : [];
  const isNowhere = !isOrder && NO_PLACE.test(words) && !toldTownIn(words) && !deedsTold(words);
  if (!token || told.length === 0 || isNowhere) return null;
  const isAsked = hasQuestionWord(words) || /\b(?:au|or)\b/i.test(words);
  if (asksWhere(words) || (isAsked && !isOrder)) return asksOther(words) ? null : locate(told, turn);
  if (!canMutateByRole(role)) return { message: NO_RIGHT, session };
  if (meant.length > 1) return { message: WHICH_TRUCK, session, suggestions: [...meant] };

  const sure = told.filter(({ place, left, isLinked }) => isOrder && !isAsked && isLinked && place && !left);
  const unsure = told.filter((each) => !sure.includes(each));
  const replies: string[] = [];
  const done: ToldPosition[] = [];
  for (const position of sure) {
    const posted = await postPosition(token, position);
    replies.push(told.length > 1 ? `${position.plate}: ${posted.message}` : posted.message);
    if (posted.isPosted) done.push(position);
  }
  const plates = unsure.map(({ plate }) => plate);
  const idle = plates.length > 0 ? await withoutTrip(token, plates) : [];
  replies.push(
    ...idle.map((plate) => `Lori ${formatSystemTruckPlate(plate)} haina safari wazi: position haiwezi kuwekwa.`),
  );
  const underWay = unsure.filter(({ plate }) => !idle.includes(plate));
  const asked = underWay.length > 0 ? [...stillAsked(session, told), ...underWay] : [];
  const offer = asked.length > 0 ? offerWholeCommands(asked, told.length > 1 || asked.length > 1) : null;
  const message = [...replies, offer?.message].filter(Boolean).join('\n\n');
  const { positions = [] } = offer ?? {};
  // "Unamaanisha hii?" can be answered with a yes.
  const pendingAction = { kind: 'post_position', positions } as const;
  const waiting = positions.length > 0 ? askToConfirm({ ...session, pendingAction }, 'pendingAction') : session;
  const result = { message, session: waiting, ...(offer && { suggestions: offer.suggestions }) };
  return done.length > 0
    ? finalizeTurnResult(result, words, { kind: 'post_position', positions: done }, options)
    : result;
}

/** "Ipo nae", "wapo pamoja", "they are together" */
const BESIDE_IT = /^(?:na(?:ye|e|yo|lo|o)|pamoja(?: na(?:ye|e|yo|lo|o))?|with (?:it|him|her|them)|together)$/i;
const GO_TOGETHER = /\b(?:pamoja|together)\b/i;

/** Whichever truck is with another one stands where that was told to be: in the same message, or right before it. */
function besideOthers(told: readonly ToldPosition[], { pendingAction }: Turn['session']): readonly ToldPosition[] {
  const before = pendingAction?.kind === 'post_position' ? pendingAction.positions.at(-1)?.place : undefined;
  const placed: ToldPosition[] = [];
  for (const position of told) {
    const isBeside = BESIDE_IT.test(position.place);
    const place = isBeside ? (placed.at(-1)?.place ?? before ?? '') : position.place;
    const left = isBeside && GO_TOGETHER.test(position.left) ? '' : position.left;
    placed.push({ ...position, place, left });
  }
  return placed;
}

/** "Na T 726 DLK imetoka Mbeya", while that of another truck waits for a yes: one is asked for both. */
function stillAsked({ pendingAction }: Turn['session'], told: readonly ToldPosition[]): readonly ToldPosition[] {
  if (pendingAction?.kind !== 'post_position') return [];
  return pendingAction.positions
    .filter(({ plate }) => !told.some((each) => each.plate === plate))
    .map((position) => ({
      ...position,
      typedDay: position.day === businessDay() ? '' : position.day,
      left: '',
      isLinked: true,
    }));
}

/** Such as "lini" and "gani": whoever asks so doesn't look for the truck. */
function asksOther(words: string): boolean {
  return !asksWhere(words) && hasQuestionWord(words.replace(/^\s*je\b|[?\s]+$/gi, ''));
}

async function locate(told: readonly ToldPosition[], turn: Turn): Promise<AssistantTurnResult> {
  let result: AssistantTurnResult = { message: '', session: turn.session };
  const messages: string[] = [];
  for (const { plate } of told) {
    const next = { ...turn, session: result.session };
    result = await confirmOrRun({ kind: 'truck_location', plateQuery: formatSystemTruckPlate(plate) }, next);
    messages.push(result.message);
  }
  return { ...result, message: messages.join('\n\n') };
}

function offerWholeCommands(told: readonly ToldPosition[], isOneOfSeveral: boolean) {
  const left = told.flatMap((each) => each.left || []);
  const whole = told.filter((each) => each.place && each.place !== each.left);
  const suggestions = whole.map(({ plate, place, typedDay }) =>
    `Sasisha position ya lori ${plate} kuwa ${place} ${typedDay}`.trim(),
  );
  // The reply names what it hasn't understood: a yes is for what it shows, unless that would turn it round.
  const isClear = ({ left, day }: ToldPosition) => !turnsRound(left) && !/\d/.test(left) && day <= businessDay();
  const positions = whole.every(isClear) ? whole.map(({ plate, place, day }) => ({ plate, place, day })) : [];
  const shown = whole.map(({ plate, place, day }) => `• ${formatSystemTruckPlate(plate)}: ${place} (${day})`);
  const lines = [
    isOneOfSeveral ? `Sijaweka position ya ${told.map(({ plate }) => plate).join(', ')}.` : 'Sijaweka position bado.',
    ...(left.length > 0 ? [`Sijaelewa: "${left.join('", "')}".`] : []),
    suggestions.length > 0
      ? `Unamaanisha hii? ${positions.length > 0 ? 'Jibu ndio, au gusa' : 'Gusa'} hapa chini.`
      : `Andika lori na mahali, mfano "Sasisha position ya lori ${told[0]?.plate} kuwa Morogoro".`,
  ];
  return { message: [lines.join(' '), ...shown].join('\n'), suggestions, positions };
}
