import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isUnknownAddressError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { OpenList } from '@/resource-list/contract/openList';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { trackingRouteId } from '../rows/routeDrafts';
import { saveRouteChange } from '../rows/trackingWrites';

export type RouteStatusAction = 'start' | 'close' | 'fail';

const STEPS = {
  start: { status: { status: 'open', current_stage: 'start' }, done: 'Route started.' },
  close: {
    status: { status: 'closed' },
    done: 'Route closed.',
    question: ['Close Route', 'Are you sure you want to close this route?', 'Close route'],
  },
  fail: {
    status: { status: 'failed' },
    done: 'Route marked as failed.',
    question: ['Fail Route', 'Are you sure you want to mark this route as failed?', 'Mark failed'],
  },
} as const;

/** Starts, closes or fails a route. If the server has no address for that, we change the route's status instead. */
export async function runListRouteStatusAction(
  list: OpenList,
  route: JsonRecord,
  action: RouteStatusAction,
): Promise<void> {
  const id = trackingRouteId(route);
  if (!id) return;
  const step = STEPS[action];
  if ('question' in step) {
    const [title, message, confirmText] = step.question;
    if (!(await confirmAction(title, message, { confirmText, destructive: true }))) return;
  }
  const ways = [
    { path: apiPath`/routes/${action}/${id}`, body: {} },
    { path: apiPath`/routes/${id}`, body: step.status },
  ] as const;
  await saveRouteChange(list, id, action, {
    send: (token) =>
      requestFirstKnownAddress(ways, isUnknownAddressError, ({ path, body }) =>
        mutateAuthedResource('PUT', path, token, body),
      ),
    success: () => ['Success', step.done],
    failure: ['Action failed', `Failed to ${action} route.`],
  });
}
