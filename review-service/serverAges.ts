import { createMiddleware } from 'hono/factory';

import { type CallEnvironment, pathOf, refuseUnknownRoute } from './call';

/** Which of the company's servers a service plays. The older ones know fewer addresses and other shapes. */
export type ServerAge = 'new' | 'old' | 'oldest';

const AGES: readonly ServerAge[] = ['oldest', 'old', 'new'];

/** Addresses that came later, and the first server that knows each. */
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
