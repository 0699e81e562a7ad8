import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isUnknownAddressError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';

/**
 * We only set the status ourselves if the server doesn't know the first address. If it refuses because routes are still
 * open, the trip stays open.
 */
export async function closeTripForCreateReuse(token: string, tripId: string): Promise<void> {
  const id = tripId.trim();
  if (!id) throw new Error("Couldn't find this trip. Open the list again.");
  const ways = [
    { path: apiPath`/trips/end/${id}`, body: {} },
    { path: apiPath`/trips/${id}`, body: { status: 'closed', trip_status: 'closed' } },
  ] as const;
  await requestFirstKnownAddress(ways, isUnknownAddressError, ({ path, body }) =>
    mutateAuthedResource('PUT', path, token, body),
  );
}
