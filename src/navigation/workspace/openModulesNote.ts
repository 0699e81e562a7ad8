import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readOpenModulesNote, writeOpenModulesNote } from '@/core/startup/sessionNav';

import type { ModuleTab } from './moduleTab';
import { type ModuleWorkspaceState, newTabKey, normalizeOpenOptions, tabFromAction } from './tabModel';

/**
 * Notes the open tabs for a reload of the page. What a module was to do once, such as opening a form,
 * is not noted: it would be done again.
 */
export function noteOpenModules(tabs: readonly ModuleTab[]): void {
  const kept = tabs.map(({ moduleId, initialQuery, focusItemId, invoiceFilter, truckDocumentFilter }) => ({
    moduleId,
    query: initialQuery,
    focusId: focusItemId,
    invoiceFilter,
    truckDocumentFilter,
  }));
  writeOpenModulesNote(kept.length > 0 ? JSON.stringify(kept) : null);
}

/** The tabs as they stood before the reload. Which one is on view, the user's place tells. */
export function notedWorkspace(): ModuleWorkspaceState {
  return { tabs: notedModules().flatMap(tabFromNote), activeTabKey: null };
}

function notedModules(): readonly unknown[] {
  try {
    const noted: unknown = JSON.parse(readOpenModulesNote() ?? '[]');
    return Array.isArray(noted) ? noted : [];
  } catch {
    return [];
  }
}

function tabFromNote(note: unknown): ModuleTab[] {
  const moduleId = isJsonRecord(note) ? fieldText(note.moduleId) : '';
  if (!isJsonRecord(note) || !moduleId) return [];
  const options = {
    query: fieldText(note.query),
    focusId: fieldText(note.focusId),
    invoiceFilter: fieldText(note.invoiceFilter),
    truckDocumentFilter: fieldText(note.truckDocumentFilter),
  };
  return [tabFromAction(newTabKey(), { moduleId, ...normalizeOpenOptions(options) })];
}
