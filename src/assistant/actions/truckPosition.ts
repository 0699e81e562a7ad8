import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { canMutateByRole } from '@/core/roles/roles';
import { readTruckPlateFromRouteRow } from '@/records/gps/truckLocation';
import { formatSystemTruckPlate, normTruckPlate } from '@/records/trucks/plates';

import { readPostedRoutes } from '../answers/reading/companyLists';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { asksWhere } from '../language/truckLocationRequest';
import { withWholePlates } from '../lists/wholePlates';
import { postOnce } from '../money/postOnce';
import { confirmOrRun } from '../requests/answerRequest';
import { finalizeTurnResult } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { positionsIn, type ToldPosition, tellsPosition } from './positionReport';

/** "Mniwekee position …", but neither "usisasishe" nor "nimeweka". */
const ORDERS =
  /\b(?:(?:[mu]|tu|ku)?(?:ni|tu|i)?(?:wek|sasish)(?:a|e|ea|ee|eni)|update|set|post)\s+(?:\S+\s+){0,4}?position\b/i;
const NO_PLACE = anywhere('free, wazi, tayari, online, offline, salama, sawa, mbovu, njiani');
const ROUTE_ID = fieldList('id', 'route_id');

/** "Sasisha position ya lori T 125 DEF kuwa Morogoro" posts at once where the truck is. */
export async function updateTruckPosition(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  const { token, role } = options;
  const words = await withWholePlates(turn.words, token);
  const isOrder = ORDERS.test(words);
  const told = isOrder || tellsPosition(words) ? positionsIn(words) : [];
  if (!token || told.length === 0 || (!isOrder && NO_PLACE.test(words))) return null;
  const isAsked = hasQuestionWord(words);
  if (asksWhere(words) || (isAsked && !isOrder)) return asksOther(words) ? null : locate(told, turn);
  if (!canMutateByRole(role)) return { message: 'Huna ruhusa ya kusasisha position ya lori.', session };

  const sure = told.filter(({ place, left, isLinked }) => isOrder && !isAsked && isLinked && place && !left);
  const unsure = told.filter((each) => !sure.includes(each));
  const replies: string[] = [];
  let isPosted = false;
  for (const position of sure) {
    const posted = await postPosition(token, position);
    replies.push(told.length > 1 ? `${position.plate}: ${posted.message}` : posted.message);
    isPosted ||= posted.isPosted === true;
  }
  const offer = unsure.length > 0 ? offerWholeCommands(unsure, told.length > 1) : null;
  const message = [...replies, offer?.message].filter(Boolean).join('\n\n');
  const result = { message, session, ...(offer && { suggestions: offer.suggestions }) };
  if (!isPosted) return result;
  return finalizeTurnResult(result, words, { kind: 'fleet_ops', operation: 'stale_positions', query: words }, options);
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
  const suggestions = told
    .filter((each) => each.place && each.place !== each.left)
    .map(({ plate, place, typedDay }) => `Sasisha position ya lori ${plate} kuwa ${place} ${typedDay}`.trim());
  const lines = [
    isOneOfSeveral ? `Sijaweka position ya ${told.map(({ plate }) => plate).join(', ')}.` : 'Sijaweka position bado.',
    ...(left.length > 0 ? [`Sijaelewa: "${left.join('", "')}".`] : []),
    suggestions.length > 0
      ? 'Unamaanisha hii? Gusa hapa chini.'
      : `Andika lori na mahali, mfano "Sasisha position ya lori ${told[0]?.plate} kuwa Morogoro".`,
  ];
  return { message: lines.join(' '), suggestions };
}

interface PostedPosition {
  readonly message: string;
  readonly isPosted?: true;
}

async function postPosition(token: string, { plate, place, day }: ToldPosition): Promise<PostedPosition> {
  let routes: readonly JsonRecord[];
  try {
    routes = await readPostedRoutes(token);
  } catch {
    const message = `Sikuweza kusoma safari zilizo wazi, kwa hiyo position ya lori ${plate} haijawekwa. Jaribu tena.`;
    return { message };
  }
  const route = routes.find((row) => normTruckPlate(readTruckPlateFromRouteRow(row)) === normTruckPlate(plate));
  const id = route ? firstFilledText(route, ROUTE_ID) : '';
  if (!id) return { message: `Sikuweza kupata safari wazi ya lori ${plate} ili kusasisha position.` };
  return executeFleetPositionUpdate(token, id, place, day);
}

async function executeFleetPositionUpdate(
  token: string,
  routeId: string,
  place: string,
  day: string,
): Promise<PostedPosition> {
  const content = { position: place, position_name: place, position_date: day, route_id: routeId };
  const posted = await postOnce({ token, id: newSubmissionId() }, ({ submit }) =>
    submit({ path: apiPath`/positions/${routeId}`, content, title: `Position: ${place}` }),
  );
  switch (posted.status) {
    case 'done':
      return { message: `Position imesasishwa: ${place} (${day}).`, isPosted: true };
    case 'unknown':
      return {
        message: `Haijulikani kama position "${place}" imefika. Andika tena ukiwa na mtandao: itawekwa mara moja tu.`,
      };
    case 'failed':
      return { message: parseApiError(posted.error, 'Imeshindikana kusasisha position.') };
    default:
      return { message: posted.message };
  }
}
