import { createMiddleware } from 'hono/factory';

import { type Call, type CallEnvironment, pathOf } from './call';

/** What can go wrong between the app and the service. */
export type Fault =
  /** The connection drops before the request is handled, so nothing is booked. */
  | { readonly kind: 'no connection' }
  /**
   * The request is handled, but the connection drops before the answer. A write is booked, and the app doesn't know.
   */
  | { readonly kind: 'lost reply' }
  /** The request is handled, but no answer ever comes. */
  | { readonly kind: 'no answer' }
  /** The request is handled, but the answer is a server error. */
  | { readonly kind: 'broke down'; readonly message: string }
  /** The answer is delayed by `ms` milliseconds. */
  | { readonly kind: 'slow'; readonly ms: number }
  /** The request waits until `clear` is called. */
  | { readonly kind: 'held' }
  /** The request is refused before it is handled, with a status such as 401, 404, 429 or 503. */
  | { readonly kind: 'status'; readonly status: number; readonly retryAfter?: number; readonly message?: string }
  /** An HTML page comes instead of JSON, for example from the hosting company's security check. */
  | { readonly kind: 'page'; readonly status: number; readonly text: string }
  /** The request is handled, but the answer is a 200 without usable content: empty, `null` or plain text. */
  | { readonly kind: 'no word'; readonly body: string }
  /** The answer has status 200, but `success` is false. */
  | { readonly kind: 'refused write'; readonly message: string };

export interface FaultOrder {
  /** Affects this path and all paths below it, without "/api". Without `path`, every request is affected. */
  readonly path?: string;
  readonly method?: string;
  readonly fault: Fault;
  /** How many requests fail. Without `times`, all do until `clear` is called. */
  readonly times?: number;
  /** An extra condition, checked for each request. For example, it can pick every tenth one. */
  readonly when?: () => boolean;
}

export interface Faults {
  add(order: FaultOrder): void;
  clear(): void;
  /** Resolves when `clear` is called. */
  untilCleared(): Promise<void>;
  /** The fault for this request, or null if it should work normally. */
  next(method: string, path: string): Fault | null;
}

export function createFaults(): Faults {
  let orders: { order: FaultOrder; left: number }[] = [];
  const held: (() => void)[] = [];
  return {
    add(order) {
      orders.push({ order, left: order.times ?? Number.POSITIVE_INFINITY });
    },
    clear() {
      orders = [];
      for (const release of held.splice(0)) release();
    },
    untilCleared: () => new Promise((resolve) => held.push(resolve)),
    next(method, path) {
      const found = orders.find(
        ({ order, left }) =>
          left > 0 &&
          (!order.method || order.method === method) &&
          (!order.path || path === order.path || path.startsWith(`${order.path}/`)) &&
          (order.when?.() ?? true),
      );
      if (!found) return null;
      found.left -= 1;
      return found.order.fault;
    },
  };
}

export function injectFaults(faults: Faults) {
  return createMiddleware<CallEnvironment>(async (call, next) => {
    const fault = faults.next(call.req.method, pathOf(call));
    if (!fault) return next();

    switch (fault.kind) {
      case 'no connection':
        return hangUp(call);
      case 'lost reply':
        await next();
        return hangUp(call);
      case 'no answer':
        await next();
        return new Promise<never>(() => {});
      case 'broke down':
        await next();
        call.res = call.json({ success: false, message: fault.message }, 500);
        return;
      case 'no word':
        await next();
        call.res = new Response(fault.body, { headers: { 'Content-Type': 'text/html' } });
        return;
      case 'slow':
        await new Promise((resolve) => setTimeout(resolve, fault.ms));
        return next();
      case 'held':
        await faults.untilCleared();
        return next();
      case 'status': {
        const headers = fault.retryAfter === undefined ? undefined : { 'Retry-After': String(fault.retryAfter) };
        const body = fault.message === undefined ? '' : JSON.stringify({ success: false, message: fault.message });
        return new Response(body, {
          status: fault.status,
          headers: { 'Content-Type': 'application/json', ...headers },
        });
      }
      case 'page':
        return new Response(`<!doctype html><html><title>${fault.text}</title><h1>${fault.text}</h1></html>`, {
          status: fault.status,
          headers: { 'Content-Type': 'text/html' },
        });
      case 'refused write':
        return call.json({ success: false, message: fault.message });
    }
  });
}

/**
 * Drops the connection after the first byte of the answer. Without that byte, browsers would repeat the request by
 * themselves.
 */
function hangUp({ env }: Call): Promise<never> {
  env.outgoing.writeHead(200, { 'Content-Length': '2', 'Access-Control-Allow-Origin': '*' });
  env.outgoing.write('{', () => env.outgoing.destroy());
  return new Promise(() => {});
}
