import type { ModuleId } from '@/core/navigation/moduleIds';
import { addressPath } from '@/core/startup/recordLink';

/** What the web page's address says about the open module, besides its id. */
export interface ModuleUrlOptions {
  readonly id?: string;
  readonly kind?: string;
  readonly workflow?: string;
}

// Relative addresses can only be parsed with an origin. The result doesn't include it.
const ANY_ORIGIN = 'http://localhost';

const NO_MODULE = { open: '', id: '', kind: '', workflow: '' };

/** Doesn't touch a parameter that is already right, because any change would re-encode the whole query. */
function setParameter(query: URLSearchParams, name: string, value = ''): void {
  const text = value.trim();
  if (text === (query.get(name) ?? '') && query.has(name) === (text !== '')) return;
  if (text) query.set(name, text);
  else query.delete(name);
}

/** Puts the module into the address's query, or removes it if `moduleId` is null. Returns path, query and fragment. */
export function applyCeoModuleSearch(
  address: string,
  moduleId: ModuleId | null,
  { id, kind, workflow }: ModuleUrlOptions = {},
): string {
  const url = new URL(address, ANY_ORIGIN);
  const parameters = moduleId ? { open: moduleId, id, kind, workflow } : NO_MODULE;
  for (const [name, value] of Object.entries(parameters)) setParameter(url.searchParams, name, value);
  return url.pathname + url.search + url.hash;
}

export function readModuleIdFromUrl(address: string): string {
  return new URL(address, ANY_ORIGIN).searchParams.get('open')?.trim() ?? '';
}

/** Another module becomes a new step in the browser's history. Another record of the same module doesn't. */
export function ceoModuleUrlAction(
  address: string,
  moduleId: ModuleId | null,
  options?: ModuleUrlOptions,
): 'push' | 'replace' | null {
  if (applyCeoModuleSearch(address, moduleId, options) === addressPath(address)) return null;
  return readModuleIdFromUrl(address) === (moduleId ?? '') ? 'replace' : 'push';
}
