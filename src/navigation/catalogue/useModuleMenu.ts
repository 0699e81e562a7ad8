import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { useAuth } from '@/core/session/useAuth';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { ALL_MODULES, findModule } from '@/navigation/modules/registry';
import { filterModulesForRole, MODULE_SHOW_ALL_STORAGE_KEY } from '@/navigation/roles/moduleVisibility';
import { appWorkspace } from '@/navigation/roles/workspaces';
import { keyValueStore } from '@/platform/keyValueStore';
import type { MenuEdit } from './applyMenuEdit';
import { buildSavedMenuEdits, defaultFavouriteModuleIds, resolveVisiblePins, visibleIn } from './menuDefaults';
import { loadUserMenuPreferences, saveUserMenuPreferences } from './menuPreferences';
import { useMenuPreferences } from './useMenuPreferences';

/** The user's modules and menu. The Modules screen keeps this state, so that it survives when the catalogue closes. */
export interface ModuleMenu {
  readonly search: string;
  setSearch(text: string): void;
  /** Also shows modules that are hidden by default. */
  readonly showAll: boolean;
  setShowAll(showAll: boolean): void;
  readonly visibleModules: readonly ModuleEntry[];
  readonly visibleIds: ReadonlySet<ModuleId>;
  readonly pinnedModules: readonly ModuleEntry[];
  isPinned(moduleId: ModuleId): boolean;
  togglePin(moduleId: ModuleId): void;
  movePin(moduleId: ModuleId, step: -1 | 1): void;
  readonly recentModules: readonly ModuleEntry[];
  /** True even if the user's roles no longer allow any of the recent modules. */
  readonly hasRecentModules: boolean;
  /** Adds a module to "Recently used". Call it whenever a module opens. */
  recordOpen(moduleId: ModuleId): void;
}

export function useModuleMenu(): ModuleMenu {
  const { token, user, currentRoles } = useAuth();
  const userId = user?.id ?? '';
  const [search, setSearch] = useState('');
  const [showAll, setShowAll] = useShowAllModules();
  const { pinnedModuleIds, recentModuleIds } = useMenuPreferences();

  // Memoized: new objects here would reload the menu and repeat the record search.
  const { visibleModules, visibleIds, defaultPins } = useMemo(() => {
    const modules = filterModulesForRole(ALL_MODULES, currentRoles, { showAll });
    const ids: ReadonlySet<ModuleId> = new Set(modules.map(({ id }) => id));
    const defaults = defaultFavouriteModuleIds(appWorkspace(currentRoles)).filter((id) => ids.has(id));
    return { visibleModules: modules, visibleIds: ids, defaultPins: defaults };
  }, [currentRoles, showAll]);

  useFocusEffect(
    useCallback(() => {
      loadUserMenuPreferences(token, userId, defaultPins);
    }, [token, userId, defaultPins]),
  );

  const shown = resolveVisiblePins(pinnedModuleIds, defaultPins, visibleIds);
  const isPinned = (moduleId: ModuleId) => shown.includes(moduleId) || pinnedModuleIds.includes(moduleId);
  const change = (edit: MenuEdit) => {
    for (const each of buildSavedMenuEdits(pinnedModuleIds, shown, edit)) saveUserMenuPreferences(token, userId, each);
  };

  return {
    search,
    setSearch,
    showAll,
    setShowAll,
    visibleModules,
    visibleIds,
    pinnedModules: shown.map(findModule),
    isPinned,
    togglePin: (moduleId) => change({ type: isPinned(moduleId) ? 'unpin' : 'pin', moduleId }),
    movePin: (moduleId, step) => change({ type: 'move', moduleId, step }),
    recentModules: visibleIn(recentModuleIds, visibleIds).map(findModule),
    hasRecentModules: recentModuleIds.length > 0,
    recordOpen: (moduleId) => {
      saveUserMenuPreferences(token, userId, { type: 'open', moduleId });
    },
  };
}

/** Saved for the device, and reloaded when the tab gets the focus. */
export function useShowAllModules(): [boolean, (showAll: boolean) => void] {
  const [showAll, setShowAll] = useState(false);
  const [gate] = useState(createLatestRequestGuard);

  useFocusEffect(
    useCallback(() => {
      const pass = gate.enter();
      keyValueStore.get(MODULE_SHOW_ALL_STORAGE_KEY).then(
        (stored) => pass.current && setShowAll(stored === '1' || stored === 'true'),
        () => {},
      );
      return gate.close;
    }, [gate]),
  );

  const change = (next: boolean) => {
    gate.close();
    setShowAll(next);
    keyValueStore.set(MODULE_SHOW_ALL_STORAGE_KEY, next ? '1' : '0').catch(() => {});
  };
  return [showAll, change];
}
