import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { canMutateByRole } from '@/core/roles/roles';
import { businessDay } from '@/core/time/businessTime';
import { readTruckPlateFromRouteRow } from '@/records/gps/truckLocation';
import { normTruckPlate } from '@/records/trucks/plates';

import { readPostedRoutes } from '../answers/reading/companyLists';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { postOnce } from '../money/postOnce';
import { finalizeTurnResult } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';

export interface FleetPositionUpdate {
  readonly plate: string;
  readonly location: string;
}

const UPDATE =
  /\b(?:sasisha|update|weka)\s+position\s+(?:(?:ya|of)\s+)?(?:lori|truck|gari)?\s*([a-z0-9][a-z0-9\s-]{2,12}?)\s+(?:kuwa|kwenda|at|to|→|->)\s+([\s\S]+)$/i;
/** Without a word between plate and place, nobody can be sure where one ends and the other begins. */
const UNSURE =
  /\b(?:sasisha|update|weka)\s+position\s+(?:(?:ya|of)\s+)?(?:lori\s+|truck\s+|gari\s+)?(T\s?\d{3}\s?[A-Z]{3})\s+(.+)$/i;
/** "T 125 DEF amefika Nakonde" */
const ARRIVED =
  /^(?:(?:lori|truck|gari)\s+)?(T\s?\d{3}\s?[A-Z]{3})\s+(?:(?:ame|ime|lime)fika|yu[kp]o|i[kp]o|is (?:at|in)|has (?:reached|arrived (?:at|in)))\s+(.+)$/i;
const NO_PLACE = anywhere('free, wazi, tayari, online, offline, salama, sawa, mbovu, njiani, wapi');
const ROUTE_ID = fieldList('id', 'route_id');

export function isFleetPositionUpdateRequest(text: string): FleetPositionUpdate | null {
  const [, plate = '', location = ''] = UPDATE.exec(text) ?? [];
  return plate.trim() && location.trim() ? { plate: plate.trim(), location: location.trim() } : null;
}

/** "Sasisha position ya lori T 125 DEF kuwa Morogoro" posts at once where the truck is. */
export async function updateTruckPosition(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const { token, role } = options;
  const update = isFleetPositionUpdateRequest(words);
  if (!update) return offerWholeCommand(turn);
  if (!token) return null;
  if (!canMutateByRole(role)) return { message: 'Huna ruhusa ya kusasisha position ya lori.', session };
  const action = { kind: 'fleet_ops', operation: 'stale_positions', query: words } as const;
  const message = await postPosition(token, update);
  return finalizeTurnResult({ message, session }, words, action, options);
}

function offerWholeCommand({ words, session }: Turn): AssistantTurnResult | null {
  const isTold = !hasQuestionWord(words) && !NO_PLACE.test(words);
  const [, plate, place] = UNSURE.exec(words) ?? ((isTold && ARRIVED.exec(words)) || []);
  if (!plate || !place) return null;
  return {
    message: 'Sijaweka position bado. Unamaanisha hii? Gusa hapa chini.',
    session,
    suggestions: [`Sasisha position ya lori ${plate} kuwa ${place.trim()}`],
  };
}

async function postPosition(token: string, { plate, location }: FleetPositionUpdate): Promise<string> {
  let routes: readonly JsonRecord[];
  try {
    routes = await readPostedRoutes(token);
  } catch {
    return `Sikuweza kusoma safari zilizo wazi, kwa hiyo position ya lori ${plate} haijawekwa. Jaribu tena.`;
  }
  const route = routes.find((row) => normTruckPlate(readTruckPlateFromRouteRow(row)) === normTruckPlate(plate));
  const id = route ? firstFilledText(route, ROUTE_ID) : '';
  if (!id) return `Sikuweza kupata safari wazi ya lori ${plate} ili kusasisha position.`;
  return executeFleetPositionUpdate(token, id, location);
}

export async function executeFleetPositionUpdate(token: string, routeId: string, location: string): Promise<string> {
  const day = businessDay();
  const content = { position: location, position_name: location, position_date: day, route_id: routeId };
  const posted = await postOnce({ token, id: newSubmissionId() }, ({ submit }) =>
    submit({ path: apiPath`/positions/${routeId}`, content, title: `Position: ${location}` }),
  );
  switch (posted.status) {
    case 'done':
      return `Position imesasishwa: ${location} (${day}).`;
    case 'unknown':
      return `Haijulikani kama position "${location}" imefika. Andika tena ukiwa na mtandao: itawekwa mara moja tu.`;
    case 'failed':
      return parseApiError(posted.error, 'Imeshindikana kusasisha position.');
    default:
      return posted.message;
  }
}
