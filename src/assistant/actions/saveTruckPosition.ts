/*
 * Saves one truck's reported position for its open trip and answers with a Swahili sentence about
 * the result. The handler's preview shows what would be saved, and its run does the saving: it
 * reads the routes, picks the trip by plate, and posts the place and day under that trip's id.
 * Both steps check the token and the role for themselves.
 */
import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { canMutateByRole } from '@/core/roles/roles';
import { readTruckPlateFromRouteRow } from '@/records/gps/truckLocation';
import { normTruckPlate } from '@/records/trucks/plates';

import { loadRoutesWithPositions } from '../answers/reading/companyLists';
import { confirmAndPost } from '../money/confirmAndPost';
import type { AssistantAction } from '../requests/assistantAction';
import type { ActionHandler } from './actionResult';

export const POSITION_PERMISSION_MESSAGE = 'Huna ruhusa ya kusasisha position ya lori.';
const ROUTE_ID = fieldList('id', 'route_id');

interface PostedPosition {
  readonly message: string;
  readonly isPosted?: true;
}

/** Saves a truck's position for its open trip. */
export async function saveTruckPosition(
  token: string,
  { plate, place, day }: Omit<AssistantAction<'post_position'>, 'kind'>,
): Promise<PostedPosition> {
  let routes: readonly JsonRecord[];
  try {
    // The routes are read at the time of saving, not at the preview, so the trip is the one listed
    // when the user has confirmed. If the read fails, the function returns before anything is
    // posted.
    routes = await loadRoutesWithPositions(token);
  } catch {
    const message = `Sikuweza kusoma safari zilizo wazi, kwa hiyo position ya lori ${plate} haijawekwa. Jaribu tena.`;
    return { message };
  }
  const route = routes.find((row) => normTruckPlate(readTruckPlateFromRouteRow(row)) === normTruckPlate(plate));
  const id = route ? firstFilledText(route, ROUTE_ID) : '';
  // This covers a plate with no matching route as well as a route without a usable id. The id is
  // part of the path below, so nothing can be posted without it.
  if (!id) return { message: `Sikuweza kupata safari wazi ya lori ${plate} ili kusasisha position.` };
  return executeFleetPositionUpdate(token, id, place, day);
}

async function executeFleetPositionUpdate(
  token: string,
  routeId: string,
  place: string,
  day: string,
): Promise<PostedPosition> {
  // The place goes out under two names, and the trip's id is sent in the body as well as in the
  // path. The day is passed on exactly as received; it isn't checked here.
  const content = { position: place, position_name: place, position_date: day, route_id: routeId };
  const posted = await confirmAndPost({ token, id: newSubmissionId() }, ({ submit }) =>
    submit({ path: apiPath`/positions/${routeId}`, content, title: `Position: ${place}` }),
  );
  // Only 'done' sets isPosted. 'unknown' has its own sentence because the position may or may not
  // have arrived, so it is reported neither as saved nor as failed. Any other status brings its
  // own message, which is passed on unchanged.
  switch (posted.status) {
    case 'done':
      return { message: `Position imesasishwa: ${place} (${day}).`, isPosted: true };
    case 'unknown':
      return {
        message: `Hatuna uhakika kama position "${place}" imehifadhiwa. Ukipata mtandao, andika tena. Haitawekwa mara mbili.`,
      };
    case 'failed':
      return { message: parseApiError(posted.error, 'Imeshindikana kusasisha position.') };
    default:
      return { message: posted.message };
  }
}

/** Saves a position that the user has mentioned and then confirmed. */
export const truckPositionHandler: ActionHandler<'post_position'> = {
  async preview({ plate, place, day }, { token, role }) {
    if (!token || !canMutateByRole(role)) return { ok: false, message: POSITION_PERMISSION_MESSAGE };
    return { ok: true, message: `Nitaweka position ya lori ${plate}: ${place} (${day}).` };
  },
  async run({ plate, place, day }, { token, role }) {
    if (!token || !canMutateByRole(role)) return { message: POSITION_PERMISSION_MESSAGE };
    const { message } = await saveTruckPosition(token, { plate, place, day });
    return { message };
  },
};
