import { mutateAuthedResource } from '@/core/http/authedCalls';
import { failedWithStatus } from '@/core/http/errorTests';
import { firstKnownRoute } from '@/core/http/firstKnownRoute';
import type { Submission } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';

/** Where servers of different ages take it. */
export type MovementPaths = readonly [string, ...string[]];

export const TOPUP_PATHS: MovementPaths = ['/supplier-topups', '/supplier-topup'];

const NAMES: Partial<Record<string, string>> = {
  '/cash-deposit': 'A deposit',
  '/cash-withdraw': 'A withdrawal',
  '/cash-transfer': 'A transfer',
  '/supplier-topup': 'A top-up',
};

const NOTE = fieldList('notes', 'description');

/** A deposit, a withdrawal, a transfer or a top-up. */
export function movementSubmission(token: string, paths: MovementPaths, body: JsonRecord): Submission {
  // Each form has its own of the two addresses, and the memory one for both.
  const path = paths[0].replace(/s$/, '');
  return {
    path,
    content: body,
    title: joinFilled(
      [`${NAMES[path] ?? 'A movement'} of ${formatWhole(readableAmount(body.amount))}`, firstFilledText(body, NOTE)],
      ' · ',
    ),
    // Out of which account, or into which.
    recognisedBy: ['account_id', 'from_account_id', 'date', 'amount'],
    send: (once) =>
      firstKnownRoute(paths, lacksRoute, (known) => mutateAuthedResource('POST', known, token, body, once)),
  };
}

function lacksRoute(error: unknown): boolean {
  return failedWithStatus(error, 404, 405);
}
