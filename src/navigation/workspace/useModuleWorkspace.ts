import { useCallback, useEffect, useLayoutEffect, useReducer } from 'react';

import type { ModuleId } from '@/core/navigation/moduleIds';

import { isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { findModule } from '@/navigation/modules/registry';

import type { ModuleTab, OpenModule } from './moduleTab';
import { loadOpenModules, saveOpenModules } from './savedOpenModules';
import { normalizeOpenOptions, workspaceReducer } from './tabModel';

const OWNER_MODULE = 'truck-owners';

export interface ModuleWorkspace {
  readonly tabs: readonly ModuleTab[];
  readonly activeTab: ModuleTab | undefined;
  /** The visible module; undefined while the catalogue is on screen. */
  readonly activeModule: ModuleEntry | undefined;
  /** Opens the module in its own tab. */
  readonly open: OpenModule;
  /** Opens the module in the active tab, instead of the current one. */
  readonly replaceActive: OpenModule;
  /** Null shows the catalogue. All tabs stay open. */
  select(key: string | null): void;
  close(key: string): void;
  readonly clearFocus: (key: string) => void;
}

/** The open module tabs. Truck owners can open only their own statement. */
export function useModuleWorkspace(recordOpen: (moduleId: ModuleId) => void): ModuleWorkspace {
  const ownerOnly = isTruckOwnerRole(useAuth().currentRoles);
  const [{ tabs, activeTabKey }, dispatch] = useReducer(workspaceReducer, undefined, loadOpenModules);
  const activeTab = tabs.find(({ key }) => key === activeTabKey);

  useEffect(() => saveOpenModules(tabs), [tabs]);

  const strays = ownerOnly && (!activeTab || tabs.some(({ moduleId }) => moduleId !== OWNER_MODULE));
  useLayoutEffect(() => {
    if (strays) dispatch({ type: 'keepOnlyModule', moduleId: OWNER_MODULE });
  }, [strays]);

  const request = (type: 'append' | 'replaceActive', moduleId: ModuleId, options: Parameters<OpenModule>[1]) => {
    if (ownerOnly && moduleId !== OWNER_MODULE) return;
    dispatch({ type, moduleId, ...normalizeOpenOptions(options) });
    recordOpen(moduleId);
  };
  return {
    tabs,
    activeTab,
    activeModule: activeTab && findModule(activeTab.moduleId),
    open: (moduleId, options) => request('append', moduleId, options),
    replaceActive: (moduleId, options) => request('replaceActive', moduleId, options),
    select: (key) => dispatch({ type: 'selectTab', key }),
    close: (key) => dispatch({ type: 'closeTab', key }),
    clearFocus: useCallback((key) => dispatch({ type: 'clearFocusOnActive', key }), []),
  };
}
