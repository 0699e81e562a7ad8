import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';

/** A web address that opens one record: `?open=invoices&id=…`, with `kind` and `workflow` if needed. */
export interface RecordDeepLink {
  readonly moduleId: ModuleId;
  readonly id: string;
  readonly kind?: string;
  readonly workflow?: string;
}

const LINK_PARAMETERS = ['open', 'id', 'kind', 'workflow'] as const;
const LINK_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-8][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

// Relative addresses can't be parsed without an origin. Nothing else uses this one.
const ANY_ORIGIN = 'http://localhost';

/** True for an id that may come from a link or a notification: a UUID of version 1 to 8. */
export function isValidLinkId(text: string): boolean {
  return LINK_ID.test(text);
}

export function parseRecordDeepLink(address: string): RecordDeepLink | null {
  const query = queryOf(address);
  const read = (name: string) => query.get(name)?.trim() ?? '';
  const moduleId = readModuleId(read('open'));
  const id = read('id');
  if (!moduleId || !isValidLinkId(id)) return null;
  return { moduleId, id, kind: read('kind') || undefined, workflow: read('workflow') || undefined };
}

/** True if an address names a module to open, even if the record's id is invalid. */
export function hasModuleLink(address: string): boolean {
  return Boolean(queryOf(address).get('open')?.trim());
}

/** Path, query and fragment of an address, without the parameters that open a record. */
export function stripDeepLinkParams(address: string): string {
  const url = parseAddress(address);
  if (!url) return address;
  for (const name of LINK_PARAMETERS) url.searchParams.delete(name);
  return pathOf(url);
}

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
