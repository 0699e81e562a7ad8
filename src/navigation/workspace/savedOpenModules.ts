import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readModuleId } from '@/core/navigation/moduleIds';
import { loadOpenModulesJson, saveOpenModulesJson } from '@/core/startup/sessionNav';

import type { ModuleTab } from './moduleTab';
import { type ModuleWorkspaceState, newTabKey, normalizeOpenOptions, tabFromAction } from './tabModel';

/**
 * Saves the open tabs for a reload of the page. One-time actions, such as opening a form, are left out, because a
 * reload would repeat them.
 */
export function saveOpenModules(tabs: readonly ModuleTab[]): void {
  const kept = tabs.map(({ moduleId, initialQuery, focusItemId, invoiceFilter, truckDocumentFilter }) => ({
    moduleId,
    query: initialQuery,
    focusId: focusItemId,
    invoiceFilter,
    truckDocumentFilter,
  }));
  saveOpenModulesJson(kept.length > 0 ? JSON.stringify(kept) : null);
}

/** The tabs from before the reload. The active one is saved elsewhere, as the user's current place. */
export function loadOpenModules(): ModuleWorkspaceState {
  return { tabs: notedModules().flatMap(tabFromNote), activeTabKey: null };
}

function notedModules(): readonly unknown[] {
  try {
    const noted: unknown = JSON.parse(loadOpenModulesJson() ?? '[]');
    return Array.isArray(noted) ? noted : [];
  } catch {
    return [];
  }
}

function tabFromNote(note: unknown): ModuleTab[] {
  const moduleId = isJsonRecord(note) ? readModuleId(note.moduleId) : undefined;
  if (!isJsonRecord(note) || !moduleId) return [];
  const options = {
    query: fieldText(note.query),
    focusId: fieldText(note.focusId),
    invoiceFilter: fieldText(note.invoiceFilter),
    truckDocumentFilter: fieldText(note.truckDocumentFilter),
  };
  return [tabFromAction(newTabKey(), { moduleId, ...normalizeOpenOptions(options) })];
}
