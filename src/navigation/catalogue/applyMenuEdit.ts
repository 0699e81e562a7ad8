import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { type ModuleId, resolveModuleId } from '@/core/navigation/moduleIds';

/**
 * Pinned modules in the user's order, and recently opened ones, newest first. They may include modules that only other
 * versions of the app have: these are saved, but not shown.
 */
export interface UserMenuPreferences {
  readonly pinnedModuleIds: readonly string[];
  readonly recentModuleIds: readonly string[];
}

export type MenuEdit =
  | { readonly type: 'pin'; readonly moduleId: ModuleId }
  | { readonly type: 'unpin'; readonly moduleId: ModuleId }
  | { readonly type: 'open'; readonly moduleId: ModuleId }
  | { readonly type: 'move'; readonly moduleId: ModuleId; readonly step: -1 | 1 };

export const EMPTY_MENU_PREFERENCES: UserMenuPreferences = { pinnedModuleIds: [], recentModuleIds: [] };

const MAX_RECENT = 8;

function readModuleIds(value: unknown): readonly string[] {
  const ids = Array.isArray(value) ? value.map((id) => resolveModuleId(fieldText(id))) : [];
  return [...new Set(ids.filter(Boolean))];
}

/** Reads the lists saved on the server or the device. Invalid data counts as empty. */
export function readMenuPreferences(value: unknown): UserMenuPreferences {
  const record = isJsonRecord(value) ? value : {};
  return {
    pinnedModuleIds: readModuleIds(record.pinnedModuleIds),
    recentModuleIds: readModuleIds(record.recentModuleIds).slice(0, MAX_RECENT),
  };
}

/** Fills in the default pins if the user has none. */
export function withDefaultPins(lists: UserMenuPreferences, defaultPins: readonly string[]): UserMenuPreferences {
  const needsThem = lists.pinnedModuleIds.length === 0 && defaultPins.length > 0;
  return needsThem ? { ...lists, pinnedModuleIds: defaultPins } : lists;
}

/** If the user has no pins yet, the change applies to the default ones. */
export function applyMenuEdit(
  lists: UserMenuPreferences,
  edit: MenuEdit,
  defaultPins: readonly string[],
): UserMenuPreferences {
  const { moduleId } = edit;
  const others = (ids: readonly string[]) => ids.filter((id) => id !== moduleId);
  const pins = withDefaultPins(lists, defaultPins).pinnedModuleIds;
  switch (edit.type) {
    case 'open':
      return { ...lists, recentModuleIds: [moduleId, ...others(lists.recentModuleIds)].slice(0, MAX_RECENT) };
    case 'pin':
      return { ...lists, pinnedModuleIds: pins.includes(moduleId) ? pins : [...pins, moduleId] };
    case 'unpin':
      return { ...lists, pinnedModuleIds: others(pins) };
    case 'move':
      return { ...lists, pinnedModuleIds: moved(pins, moduleId, edit.step) };
  }
}

function moved(ids: readonly string[], moduleId: ModuleId, step: number): readonly string[] {
  const place = ids.indexOf(moduleId) + step;
  if (!ids.includes(moduleId) || place < 0 || place >= ids.length) return ids;
  const others = ids.filter((id) => id !== moduleId);
  return [...others.slice(0, place), moduleId, ...others.slice(place)];
}
