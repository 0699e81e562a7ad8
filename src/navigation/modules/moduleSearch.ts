/*
 * Matches modules against a search text. Title, id, endpoint and extra words of a module are
 * joined into one lower-case string, and the search looks for the text inside it.
 */
import type { ModuleEntry } from './registry';

/** Words that users look for and that no title holds. */
export const MODULE_SEARCH_ALIASES: Readonly<Record<string, readonly string[] | undefined>> = {
  'truck-documents': [
    'renew',
    'renewal',
    'renewals',
    'expiry',
    'expired',
    'expiring',
    'insurance',
    'latra',
    'comesa',
    'document renewal',
  ],
  'trailer-documents': ['renew', 'renewal', 'renewals', 'expiry', 'expired', 'expiring', 'trailer', 'document renewal'],
  'document-review': ['renew', 'renewal', 'review', 'inbox'],
  'document-inbox': ['inbox', 'upload', 'document'],
  'route-documents': ['route', 'permit', 'document'],
};

export function moduleSearchHaystack({ id, title, endpoint }: ModuleEntry): string {
  // Modules without extra words add nothing. The id and endpoint let users find a module by its
  // technical name.
  return [title, id, endpoint, ...(MODULE_SEARCH_ALIASES[id] ?? [])].join(' ').toLowerCase();
}

/** The text counts as one piece, its blanks included. */
export function moduleMatchesSearch(entry: ModuleEntry, text: string): boolean {
  // Blank text becomes '', which every string contains, so it matches every module.
  return moduleSearchHaystack(entry).includes(text.trim().toLowerCase());
}
