import { mutateAuthedResource } from '@/core/http/authedCalls';
import { hasErrorStatus } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import type { Submission } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';

/** Older and newer servers have different addresses for the same request. */
export type MovementPaths = readonly [string, ...string[]];

export const TOPUP_PATHS: MovementPaths = ['/supplier-topups', '/supplier-topup'];

const NAMES: Partial<Record<string, string>> = {
  '/cash-deposit': 'A deposit',
  '/cash-withdraw': 'A withdrawal',
  '/cash-transfer': 'A transfer',
  '/supplier-topup': 'A top-up',
};

const NOTE = fieldList('notes', 'description');

export function buildMovementSubmission(token: string, paths: MovementPaths, body: JsonRecord): Submission {
  // Forms use different addresses, but submissions are saved under one, so that every form finds them.
  const path = paths[0].replace(/s$/, '');
  return {
    path,
    content: body,
    title: joinFilled(
      [`${NAMES[path] ?? 'A movement'} of ${formatWhole(amountOrZero(body.amount))}`, firstFilledText(body, NOTE)],
      ' · ',
    ),
    // Deposits and withdrawals have `account_id`, transfers and top-ups `from_account_id`.
    identifyingFields: ['account_id', 'from_account_id', 'date', 'amount'],
    send: (once) =>
      requestFirstKnownAddress(paths, lacksRoute, (known) => mutateAuthedResource('POST', known, token, body, once)),
  };
}

function lacksRoute(error: unknown): boolean {
  return hasErrorStatus(error, 404, 405);
}
