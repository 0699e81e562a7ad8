import { addressPath } from '@/core/startup/recordLink';

/** What an address tells about an opened module, beside its id. */
export interface ModuleAddressOptions {
  readonly id?: string;
  readonly kind?: string;
  readonly workflow?: string;
}

// Relative addresses need some origin to be parsed; the result never holds it.
const ANY_ORIGIN = 'http://localhost';

const NO_MODULE = { open: '', id: '', kind: '', workflow: '' };

/** Leaves a parameter that is right as it is written: any change would spell the whole query anew. */
function setParameter(query: URLSearchParams, name: string, value = ''): void {
  const text = value.trim();
  if (text === (query.get(name) ?? '') && query.has(name) === (text !== '')) return;
  if (text) query.set(name, text);
  else query.delete(name);
}

/** Path, query and fragment of the address with the module in its query, or without any module. */
export function applyCeoModuleSearch(
  address: string,
  moduleId: string | null,
  { id, kind, workflow }: ModuleAddressOptions = {},
): string {
  const url = new URL(address, ANY_ORIGIN);
  const parameters = moduleId ? { open: moduleId, id, kind, workflow } : NO_MODULE;
  for (const [name, value] of Object.entries(parameters)) setParameter(url.searchParams, name, value);
  return url.pathname + url.search + url.hash;
}

export function moduleInAddress(address: string): string {
  return new URL(address, ANY_ORIGIN).searchParams.get('open')?.trim() ?? '';
}

/** Another module is a step in the history of the page; another record of the same module is none. */
export function ceoModuleUrlAction(
  address: string,
  moduleId: string | null,
  options?: ModuleAddressOptions,
): 'push' | 'replace' | null {
  if (applyCeoModuleSearch(address, moduleId, options) === addressPath(address)) return null;
  return moduleInAddress(address) === (moduleId ?? '') ? 'replace' : 'push';
}
