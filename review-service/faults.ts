import { createMiddleware } from 'hono/factory';

import { type Call, type CallEnvironment, pathOf } from './call';

/** What can go wrong between the app and the service. */
export type Fault =
  /** The connection ends before the request is handled: nothing is booked. */
  | { readonly kind: 'no connection' }
  /** The request is handled, then the connection ends: a write is booked and nobody is told. */
  | { readonly kind: 'lost reply' }
  /** The request is handled and never answered. */
  | { readonly kind: 'no answer' }
  /** The request is handled, then the server breaks down over its answer. */
  | { readonly kind: 'broke down'; readonly message: string }
  /** The answer comes after so many milliseconds. */
  | { readonly kind: 'slow'; readonly ms: number }
  /** Refused before it is handled: 401, 403, 404, 429, 503 and the like. */
  | { readonly kind: 'status'; readonly status: number; readonly retryAfter?: number; readonly message?: string }
  /** A page of the host or of its security check, in place of JSON. */
  | { readonly kind: 'page'; readonly status: number; readonly text: string }
  /** The request is handled, and 200 comes with a body that says nothing: empty, `null` or mere text. */
  | { readonly kind: 'no word'; readonly body: string }
  /** 200 with `success` false. */
  | { readonly kind: 'refused write'; readonly message: string };

export interface FaultOrder {
  /** A path and all below it, without "/api"; every path when absent. */
  readonly path?: string;
  readonly method?: string;
  readonly fault: Fault;
  /** How many requests it strikes; all until the orders are cleared when absent. */
  readonly times?: number;
  /** Strikes only some requests, such as every one whose turn it is in a long run. */
  readonly when?: () => boolean;
}

export interface Faults {
  add(order: FaultOrder): void;
  clear(): void;
  /** The fault that strikes this request, if any. */
  next(method: string, path: string): Fault | null;
}

export function createFaults(): Faults {
  let orders: { order: FaultOrder; left: number }[] = [];
  return {
    add(order) {
      orders.push({ order, left: order.times ?? Number.POSITIVE_INFINITY });
    },
    clear() {
      orders = [];
    },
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

/** Lets the ordered faults strike. */
export function strikeWith(faults: Faults) {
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

/** Cuts an answer off after its first byte. Browsers re-send a request by themselves when not even that came. */
function hangUp({ env }: Call): Promise<never> {
  env.outgoing.writeHead(200, { 'Content-Length': '2', 'Access-Control-Allow-Origin': '*' });
  env.outgoing.write('{', () => env.outgoing.destroy());
  return new Promise(() => {});
}
