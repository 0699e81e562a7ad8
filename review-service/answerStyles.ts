import { createMiddleware } from 'hono/factory';

import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { type CallEnvironment, pathOf } from './call';

/**
 * "loose" sends amounts as texts with commas and cents, gives lists other names, leaves the routes out of trips and
 * ignores `limit` and `offset`.
 */
export type AnswerStyle = 'plain' | 'loose';

const AMOUNT = /(^|_)(amount|price|balance|value)(_paid)?(_usd)?$/;
/** In loose answers, these lists are in a field with their own name. All others are in "items" or "data". */
const OWN_NAMES: Readonly<Record<string, string>> = {
  '/routes': 'routes',
  '/balance-transfers': 'balance_transfers',
};

export const answerInStyle = createMiddleware<CallEnvironment>(async (call, next) => {
  await next();
  const isJson = call.res.headers.get('content-type')?.includes('json');
  if (call.var.side.style === 'plain' || call.req.method !== 'GET' || !call.res.ok || !isJson) return;
  const body: unknown = await call.res.json();
  const data = isJsonRecord(body) ? inLooseStyle(body.data, pathOf(call)) : null;
  call.res = call.json({ ...Object(body), data });
});

function inLooseStyle(data: unknown, path: string): unknown {
  const loose = withTextAmounts(data);
  if (Array.isArray(loose)) return { [OWN_NAMES[path] ?? (path.length % 2 ? 'items' : 'data')]: loose };
  if (!isJsonRecord(loose) || !('paging' in loose)) return loose;
  const { items, ...rest } = loose;
  return { ...rest, data: items };
}

function withTextAmounts(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withTextAmounts);
  if (!isJsonRecord(value)) return value;
  const fields = Object.entries(value).map(([name, field]) => {
    const isAmount = typeof field === 'number' && AMOUNT.test(name);
    return [name, isAmount ? field.toLocaleString('en-US', { minimumFractionDigits: 2 }) : withTextAmounts(field)];
  });
  const record: JsonRecord = Object.fromEntries(fields);
  return record;
}
