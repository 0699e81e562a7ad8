import { mutateAuthedResource } from '@/core/http/authedCalls';
import { failedWithStatus } from '@/core/http/errorTests';
import { firstKnownRoute } from '@/core/http/firstKnownRoute';
import type { Submission } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';

/** Where servers of different ages take it. */
export type MovementPaths = readonly [string, ...string[]];

export const TOPUP_PATHS: MovementPaths = ['/supplier-topups', '/supplier-topup'];

/** A deposit, a withdrawal, a transfer or a top-up. */
export function movementSubmission(token: string, paths: MovementPaths, body: JsonRecord): Submission {
  return {
    path: paths[0],
    content: body,
    send: (once) =>
      firstKnownRoute(paths, lacksRoute, (known) => mutateAuthedResource('POST', known, token, body, once)),
  };
}

function lacksRoute(error: unknown): boolean {
  return failedWithStatus(error, 404, 405);
}
