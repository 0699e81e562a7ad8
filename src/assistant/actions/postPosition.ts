/*
 * Posts the places reported for trucks to their open trips and words the outcome in Swahili for
 * the chat. A position is sent for a trip, so the plate is first looked up in the posted routes,
 * and the id found there addresses the request. The preview only builds the sentences to confirm
 * and sends nothing; run then takes the confirmed positions one by one through the same lookup and
 * post.
 */
import { postOnce } from '@/assistant/money/booking/postOnce';
import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { canMutateByRole } from '@/core/roles/roles';
import { readTruckPlateFromRouteRow } from '@/records/gps/truckLocation';
import { normTruckPlate } from '@/records/trucks/plates';
import { readPostedRoutes } from '../answers/reading/companyLists';
import type { TruckPosition } from '../requests/assistantAction';
import type { ActionRow } from './actionResult';

export const NO_RIGHT = 'Huna ruhusa ya kusasisha position ya lori.';
const ROUTE_ID = fieldList('id', 'route_id');

interface PostedPosition {
  /**
   * Set only when the post ended as 'done'; an uncertain or failed outcome leaves it out, so a
   * caller can tell success without reading the message.
   */
  readonly message: string;
  readonly isPosted?: true;
}

/** Its open trip; empty where it has none. */
function tripOf(plate: string, routes: readonly JsonRecord[]): string {
  // Both plates go through the same normalisation, so differences in spelling that it removes
  // don't hide a trip. If several rows match, the first one counts.
  const route = routes.find((row) => normTruckPlate(readTruckPlateFromRouteRow(row)) === normTruckPlate(plate));
  return route ? firstFilledText(route, ROUTE_ID) : '';
}

/** The trucks that have no trip for which a position could be posted; none where the list can't be read. */
export async function withoutTrip(token: string, plates: readonly string[]): Promise<readonly string[]> {
  // Null keeps a failed read apart from an empty list: after a failure no plate is reported, while
  // an empty list reports every plate as having no trip.
  const routes = await readPostedRoutes(token).catch(() => null);
  return routes ? plates.filter((plate) => !tripOf(plate, routes)) : [];
}

/** Where a truck is, for its open trip. */
export async function postPosition(token: string, { plate, place, day }: TruckPosition): Promise<PostedPosition> {
  let routes: readonly JsonRecord[];
  try {
    routes = await readPostedRoutes(token);
  } catch {
    const message = `Sikuweza kusoma safari zilizo wazi, kwa hiyo position ya lori ${plate} haijawekwa. Jaribu tena.`;
    return { message };
  }
  const id = tripOf(plate, routes);
  // The id is empty both when no row matches the plate and when the matching row has neither field
  // filled. Stopping here keeps an empty id out of the request path.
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

/** What somebody only told, and then confirmed. */
export const truckPosition: ActionRow<'post_position'> = {
  async preview({ positions }, { token, role }) {
    if (!token || !canMutateByRole(role)) return { ok: false, message: NO_RIGHT };
    const lines = positions.map(({ plate, place, day }) => `Nitaweka position ya lori ${plate}: ${place} (${day}).`);
    return { ok: true, message: lines.join('\n') };
  },
  async run({ positions }, { token, role }) {
    if (!token || !canMutateByRole(role)) return { message: NO_RIGHT };
    const replies: string[] = [];
    // The positions are posted in order, each awaited before the next. A truck without a trip
    // yields a message, not an exception, so the trucks after it still get their turn. With two
    // positions each reply starts with its plate; a single one needs no prefix.
    for (const position of positions) {
      const { message } = await postPosition(token, position);
      replies.push(positions.length > 1 ? `${position.plate}: ${message}` : message);
    }
    return { message: replies.join('\n\n') };
  },
};
