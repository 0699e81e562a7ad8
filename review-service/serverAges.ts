import { createMiddleware } from 'hono/factory';

import { type CallEnvironment, pathOf, refuseUnknownRoute } from './call';

/**
 * Which version of the company's server to imitate. Older versions have fewer endpoints and answer in other formats.
 */
export type ServerAge = 'new' | 'old' | 'oldest';

const AGES: readonly ServerAge[] = ['oldest', 'old', 'new'];

/** Endpoints that older servers don't have, each with the first version that does. */
const LATER: readonly (readonly [RegExp, ServerAge])[] = [
  [/^\/reports\/(pl|profit-loss|sales)-by-registration$/, 'new'],
  [/^\/reports\/corridor-expense-anomalies$/, 'new'],
  [/^\/bank-accounts\/[^/]+\/statement$/, 'new'],
  [/^\/bank-accounts\/[^/]+\/transactions$/, 'old'],
  [/^\/routes\/(going-return-)?without-invoice$/, 'new'],
  [/^\/order-payments$/, 'new'],
  [/^\/settings\/tracking\/profiles$/, 'new'],
];

export const hideLaterAddresses = createMiddleware<CallEnvironment>(async (call, next) => {
  const path = pathOf(call);
  const since = LATER.find(([address]) => address.test(path))?.[1] ?? 'oldest';
  if (AGES.indexOf(call.var.side.age) >= AGES.indexOf(since)) return next();
  return refuseUnknownRoute(call);
});
