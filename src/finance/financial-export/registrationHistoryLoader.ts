import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import {
  readRegistrationAssignments,
  type TruckRegistrationAssignment,
} from '@/records/registrations/registrationHistory';

/** Which registration names each truck has had, and when. */
export function createRegistrationHistoryLoader(token: string) {
  let known: readonly TruckRegistrationAssignment[] = [];

  async function read(): Promise<readonly TruckRegistrationAssignment[]> {
    return readRegistrationAssignments(
      normalizeApiListResponse(await fetchAuthedResource('/trucks/registration-assignments', token)),
    );
  }

  return {
    read,
    /** Loads the history in advance, in case `renew` fails later. */
    async prepare(): Promise<void> {
      const periods = await read().catch(() => []);
      if (known.length === 0) known = periods;
    },
    /** Reloads the history. If that fails, returns the one loaded before. */
    async renew(): Promise<{ readonly periods: readonly TruckRegistrationAssignment[]; readonly isRenewed: boolean }> {
      const current = await read().catch(() => null);
      known = current ?? known;
      return { periods: known, isRenewed: current !== null };
    },
  };
}
