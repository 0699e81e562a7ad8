import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { lacksAddress } from '@/core/http/errorTests';
import { firstKnownRoute } from '@/core/http/firstKnownRoute';

/**
 * Ends a trip. Only a server that doesn't know the address gets the status itself: one that refuses, since routes
 * are still open, has judged the trip.
 */
export async function closeTripForCreateReuse(token: string, tripId: string): Promise<void> {
  const id = tripId.trim();
  if (!id) throw new Error('This trip was not found. Open the list again.');
  const ways = [
    { path: apiPath`/trips/end/${id}`, body: {} },
    { path: apiPath`/trips/${id}`, body: { status: 'closed', trip_status: 'closed' } },
  ] as const;
  await firstKnownRoute(ways, lacksAddress, ({ path, body }) => mutateAuthedResource('PUT', path, token, body));
}
