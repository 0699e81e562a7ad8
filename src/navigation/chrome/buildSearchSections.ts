import type { ModuleId } from '@/core/navigation/moduleIds';
import type { RoleNames } from '@/core/roles/roles';
import { getModuleIconName } from '@/navigation/modules/icons';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { moduleMatchesSearch } from '@/navigation/modules/moduleWords';
import { type CeoAction, MAX_FOUND_ACTIONS, searchCeoActions } from '@/navigation/opening/quickActions';
import type { IconName } from '@/ui/icons/Icon';
import { hiddenMatchesMessage } from '@/ui/typeahead/listTexts';

import type { RecordSearchHit } from './recordHits';
import type { RecordSearchState } from './useRecordSearch';

export type SearchTarget =
  | { readonly type: 'module'; readonly moduleId: ModuleId }
  | { readonly type: 'action'; readonly action: CeoAction }
  | { readonly type: 'record'; readonly hit: RecordSearchHit };

export interface SearchRow {
  readonly id: string;
  readonly icon: IconName;
  readonly category?: string;
  readonly title: string;
  readonly detail: string;
  readonly target: SearchTarget;
}

export interface SearchSection {
  readonly title: string;
  readonly rows: readonly SearchRow[];
  /** Why there are no rows, or how many more there are. May be empty. */
  readonly note: string;
  /** The rows are results for an earlier text. */
  readonly searching: boolean;
}

const MAX_MODULES = 8;
const MAX_RECORDS = 8;

const RECORD_NOTES: Readonly<Record<RecordSearchState['status'], string>> = {
  'too short': 'Type at least 2 characters for records.',
  searching: '',
  ready: 'No authorized records matched.',
  failed: 'Search could not be loaded.',
};

/** The search results. Enter opens the first one. */
export function buildSearchSections(
  text: string,
  roles: RoleNames,
  allowed: { readonly modules: readonly ModuleEntry[]; readonly ids: ReadonlySet<ModuleId> },
  records: RecordSearchState,
): readonly SearchSection[] {
  const modules = foundModules(allowed.modules, text);
  const actions = searchCeoActions(text, roles, allowed.ids, Number.POSITIVE_INFINITY);
  // After a failed search, these are results for an earlier text.
  const hits = records.status === 'failed' ? [] : records.hits;
  return [
    section('MODULES', modules.map(moduleRow), MAX_MODULES, 'No modules matched.'),
    section('ACTIONS', actions.map(actionRow), MAX_FOUND_ACTIONS, 'No actions matched.'),
    {
      ...section('RECORDS', hits.map(recordRow), MAX_RECORDS, RECORD_NOTES[records.status]),
      searching: records.status === 'searching',
    },
  ];
}

/** Modules that match the text. One whose title is exactly the text comes first. */
function foundModules(modules: readonly ModuleEntry[], text: string): readonly ModuleEntry[] {
  const found = modules.filter((entry) => moduleMatchesSearch(entry, text));
  const named = found.filter(({ title }) => title.toLowerCase() === text.toLowerCase());
  return [...new Set([...named, ...found])];
}

/** The rows that Enter can open. Records found for an earlier text are left out. */
export function openableRows(sections: readonly SearchSection[]): readonly SearchRow[] {
  return sections.flatMap(({ rows, searching }) => (searching ? [] : rows));
}

function section(title: string, found: readonly SearchRow[], limit: number, emptyNote: string): SearchSection {
  const note = found.length > 0 ? hiddenMatchesMessage(limit, found.length, true) : emptyNote;
  return { title, rows: found.slice(0, limit), note, searching: false };
}

function moduleRow({ id, title }: ModuleEntry): SearchRow {
  return {
    id: `module ${id}`,
    icon: getModuleIconName(id),
    title,
    detail: id,
    target: { type: 'module', moduleId: id },
  };
}

function actionRow(action: CeoAction): SearchRow {
  const { id, title, detail } = action;
  return { id: `action ${id}`, icon: 'flash-outline', title, detail, target: { type: 'action', action } };
}

function recordRow(hit: RecordSearchHit): SearchRow {
  return {
    id: `record ${hit.openModuleId} ${hit.id}`,
    icon: 'document-text-outline',
    category: hit.category.toUpperCase(),
    title: hit.title,
    detail: hit.detail || hit.openModuleId,
    target: { type: 'record', hit },
  };
}
