import { useEffect, useEffectEvent, useId, useMemo, useState } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

import { useAuth } from '@/core/session/useAuth';
import { ALL_MODULES } from '@/navigation/modules/registry';
import { navigateCeoAction, navigateCeoModuleOpen, navigateCeoSearch } from '@/navigation/opening/openModule';
import { filterModulesForRole } from '@/navigation/roles/moduleVisibility';
import { dismissKeyboard } from '@/platform/keyboard';

import { buildSearchSections, openableRows, type SearchRow, type SearchTarget } from './buildSearchSections';
import { useRecordSearch } from './useRecordSearch';

/** State and actions shared by the search field and its results. */
export type ChromeSearch = ReturnType<typeof useChromeSearch>;

/** One search for modules, actions and records. `onOpen` runs just before another page opens. */
export function useChromeSearch(onOpen: () => void) {
  const { token, currentRoles } = useAuth();
  const listId = useId();
  const [text, setText] = useState('');
  const [marked, setMarked] = useState(0);
  const [hidden, setHidden] = useState(false);
  /** Enter was pressed before the server had answered. */
  const [entered, setEntered] = useState(false);
  const query = text.trim();

  const allowed = useMemo(() => {
    const modules = filterModulesForRole(ALL_MODULES, currentRoles, { showAll: false });
    return { modules, ids: new Set(modules.map(({ id }) => id)) };
  }, [currentRoles]);

  const records = useRecordSearch(query, token, allowed.ids);
  const sections = query ? buildSearchSections(query, currentRoles, allowed, records) : [];
  const rows = openableRows(sections);
  // The first row is marked until the user presses an arrow key. Enter opens the marked row.
  const markedAt = Math.min(marked, rows.length - 1);

  const hide = () => {
    setHidden(true);
    setEntered(false);
  };
  const leave = () => {
    dismissKeyboard();
    onOpen();
    setText('');
  };
  const searchModules = () => {
    leave();
    navigateCeoSearch(query);
  };
  const openMarked = (): boolean => {
    const row = rows[markedAt];
    if (row) {
      leave();
      openTarget(row.target);
    }
    return row !== undefined;
  };

  const answerEnter = useEffectEvent(() => {
    setEntered(false);
    // If the record search failed, the results show the error, so stay here.
    if (records.status !== 'failed' && !openMarked()) searchModules();
  });
  useEffect(() => {
    if (entered && records.status !== 'searching') answerEnter();
  }, [entered, records.status]);

  return {
    listId,
    text,
    sections,
    rowCount: rows.length,
    markedAt,
    /** The results cover the page, so they are open only while the field has the focus. */
    open: query !== '' && !hidden,
    show: () => setHidden(false),
    hide,
    type(next: string) {
      setText(next);
      setMarked(0);
      setHidden(false);
      setEntered(false);
    },
    openRow({ target }: SearchRow) {
      leave();
      openTarget(target);
    },
    /** Opens the marked row, if necessary after the server has answered. False if nothing matches. */
    enter(): boolean {
      if (openMarked()) return true;
      const isSearching = records.status === 'searching';
      setEntered(isSearching);
      return isSearching;
    },
    /** Opens the module catalogue with the typed text in its search. */
    searchModules,
    pressKey(event: TextInputKeyPressEvent) {
      const { key } = event.nativeEvent;
      if (key === 'Escape') hide();
      if (key !== 'ArrowDown' && key !== 'ArrowUp') return;
      event.preventDefault();
      setHidden(false);
      if (rows.length === 0) return;
      const step = key === 'ArrowDown' ? 1 : -1;
      setMarked((markedAt + step + rows.length) % rows.length);
    },
  };
}

function openTarget(target: SearchTarget): void {
  if (target.type === 'module') navigateCeoModuleOpen(target.moduleId);
  else if (target.type === 'action') navigateCeoAction(target.action);
  else {
    const { openModuleId, openSearchQuery, openItemId } = target.hit;
    navigateCeoModuleOpen(openModuleId, { query: openSearchQuery || undefined, itemId: openItemId || undefined });
  }
}
