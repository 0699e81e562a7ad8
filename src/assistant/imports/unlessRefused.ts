import { failedWithStatus } from '@/core/http/errorTests';

/** A role that may not see a list books without it; one that can't be read is no empty one. */
export async function unlessRefused<Read>(read: Promise<Read>, otherwise: Read): Promise<Read> {
  return read.catch((error: unknown) => {
    if (failedWithStatus(error, 403, 404)) return otherwise;
    throw error;
  });
}
