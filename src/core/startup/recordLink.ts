import { fieldText } from '@/core/json/jsonRecord';

/** A web address that opens one record: `?open=invoices&id=…`, with `kind` and `workflow` where they matter. */
export interface RecordDeepLink {
  readonly moduleId: string;
  readonly id: string;
  readonly kind?: string;
  readonly workflow?: string;
}

const LINK_PARAMETERS = ['open', 'id', 'kind', 'workflow'] as const;
const LINK_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-8][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;
const MODULE_ALIASES: ReadonlyMap<string, string> = new Map([['balance-transfer-hub', 'bank-transfers']]);

// Relative addresses need some origin to be parsed; nothing is ever read from it.
const ANY_ORIGIN = 'http://localhost';

/** True for an id that may come from outside, in a link or a notification: a UUID of version 1 to 8. */
export function isLinkId(text: string): boolean {
  return LINK_ID.test(text);
}

/** The module that an id means today; addresses and stored ids may carry an older name. */
export function resolveModuleId(id: unknown): string {
  const text = fieldText(id);
  return MODULE_ALIASES.get(text) ?? text;
}

export function parseRecordDeepLink(address: string): RecordDeepLink | null {
  const query = queryOf(address);
  const read = (name: string) => query.get(name)?.trim() ?? '';
  const moduleId = resolveModuleId(read('open'));
  const id = read('id');
  if (!moduleId || !isLinkId(id)) return null;
  return { moduleId, id, kind: read('kind') || undefined, workflow: read('workflow') || undefined };
}

/** True when an address names a module to open, whether or not its record id is of any use. */
export function namesModule(address: string): boolean {
  return Boolean(queryOf(address).get('open')?.trim());
}

/** Path, query and fragment of an address, without what opens a record. */
export function stripDeepLinkParams(address: string): string {
  const url = parseAddress(address);
  if (!url) return address;
  for (const name of LINK_PARAMETERS) url.searchParams.delete(name);
  return pathOf(url);
}

/** Path, query and fragment of an address as they stand. */
export function addressPath(address: string): string {
  const url = parseAddress(address);
  return url ? pathOf(url) : address;
}

function pathOf(url: URL): string {
  return url.pathname + url.search + url.hash;
}

function queryOf(address: string): URLSearchParams {
  return parseAddress(address)?.searchParams ?? new URLSearchParams(address.split('?').slice(1).join('?'));
}

function parseAddress(address: string): URL | null {
  try {
    return new URL(address, ANY_ORIGIN);
  } catch {
    return null;
  }
}
