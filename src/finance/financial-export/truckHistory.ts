import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import {
  readRegistrationAssignments,
  type TruckRegistrationAssignment,
} from '@/records/registrations/registrationHistory';

/** Under which names the trucks ran. */
export function createTruckHistory(token: string) {
  let known: readonly TruckRegistrationAssignment[] = [];

  async function read(): Promise<readonly TruckRegistrationAssignment[]> {
    return readRegistrationAssignments(
      normalizeApiListResponse(await fetchAuthedResource('/trucks/registration-assignments', token)),
    );
  }

  return {
    read,
    /** For a load that can't read it again. */
    async prepare(): Promise<void> {
      const periods = await read().catch(() => []);
      if (known.length === 0) known = periods;
    },
    /** What is known of it, read anew if that is possible. */
    async renew(): Promise<{ readonly periods: readonly TruckRegistrationAssignment[]; readonly isRenewed: boolean }> {
      const current = await read().catch(() => null);
      known = current ?? known;
      return { periods: known, isRenewed: current !== null };
    },
  };
}
