/*
 * Collects the descriptions and search words from the module entries into tables by id, and
 * answers lookups and searches from them. The words themselves are kept with each module.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';

import type { ModuleEntry } from './moduleEntry';
import { ALL_MODULES } from './registry';

/**
 * Built once on loading, so `ALL_MODULES` must be complete by then. An import cycle with the
 * registry would break this.
 */
export const MODULE_BLURB = tableOf(({ blurb }) => blurb);
export const MODULE_SEARCH_ALIASES = tableOf(({ searchWords }) => searchWords);

/**
 * Every module gets a key, with undefined as its value if the entry lacks the field.
 */
function tableOf<Words>(read: (entry: ModuleEntry) => Words | undefined): Readonly<Record<string, Words | undefined>> {
  return Object.fromEntries(ALL_MODULES.map((entry) => [entry.id, read(entry)]));
}

const OTHER_MODULE = { sw: 'Fungua kazi hii', en: 'Open this function' };

/** One line that says what the module is for. */
export function moduleBlurb(moduleId: ModuleId, lang: string): string {
  const blurb = MODULE_BLURB[moduleId] ?? OTHER_MODULE;
  return lang === 'en' ? blurb.en : blurb.sw;
}

export function moduleSearchHaystack({ id, title, endpoint }: ModuleEntry): string {
  return [title, id, endpoint, ...(MODULE_SEARCH_ALIASES[id] ?? [])].join(' ').toLowerCase();
}

/** Searches for the whole text, not for its single words. */
export function moduleMatchesSearch(entry: ModuleEntry, text: string): boolean {
  // Blank text matches every module.
  return moduleSearchHaystack(entry).includes(text.trim().toLowerCase());
}
