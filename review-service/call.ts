import type { HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

import type { Account } from './records/accounts';
import type { Side } from './side';

export interface CallEnvironment {
  Bindings: HttpBindings;
  Variables: {
    side: Side;
    /** The signed-in user. Set for all endpoints that need a token. */
    account: Account;
  };
}

export type Call = Context<CallEnvironment>;

/** The request's path without "/api". */
export function pathOf(call: Call): string {
  return call.req.path.replace(/^\/api/, '');
}

export function endpoints() {
  return new Hono<CallEnvironment>();
}

export function reply(call: Call, data: unknown, message = 'OK') {
  return call.json({ success: true, message, data });
}

export function refuse(call: Call, status: ContentfulStatusCode, message: string) {
  return call.json({ success: false, message }, status);
}

/** Throw this to stop a request and answer with an error. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    message: string,
    /** Error messages by field name. */
    readonly fields: Readonly<Record<string, string>> = {},
  ) {
    super(message);
  }
}

export function answerFailure(error: Error, call: Call) {
  if (!(error instanceof Refusal)) throw error;
  const { status, message, fields } = error;
  return Object.keys(fields).length > 0 ? refuseFields(call, fields) : refuse(call, status, message);
}

export function refuseUnknownRoute(call: Call) {
  return refuse(call, 404, `The route ${call.req.path.slice(1)} could not be found.`);
}

/** Answers 422 with a message for each field. */
export function refuseFields(call: Call, errors: Readonly<Record<string, string>>) {
  const lists = Object.fromEntries(Object.entries(errors).map(([field, text]) => [field, [text]]));
  return call.json({ success: false, message: 'Validation error', errors: lists }, 422);
}

/** The fields of a JSON body or of a form with files. Empty for any other body. */
export async function readBody(call: Call): Promise<Readonly<Record<string, unknown>>> {
  const type = call.req.header('content-type') ?? '';
  if (type.includes('multipart')) return call.req.parseBody();
  if (!type.includes('json')) return {};
  const body: unknown = await call.req.json().catch(() => null);
  return typeof body === 'object' && body !== null && !Array.isArray(body) ? { ...body } : {};
}

export function textField(body: Readonly<Record<string, unknown>>, name: string): string {
  const value = body[name];
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
}
