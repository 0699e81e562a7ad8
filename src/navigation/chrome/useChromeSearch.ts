import { useEffect, useEffectEvent, useId, useMemo, useState } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

import { useAuth } from '@/core/session/useAuth';
import { ALL_MODULES } from '@/navigation/modules/registry';
import { navigateCeoAction, navigateCeoModuleOpen, navigateCeoSearch } from '@/navigation/opening/openModule';
import { filterModulesForRole } from '@/navigation/roles/moduleVisibility';
import { dismissKeyboard } from '@/platform/keyboard';

import { openableRows, type SearchRow, type SearchTarget, searchSections } from './searchRows';
import { useRecordSearch } from './useRecordSearch';

/** What the search field and its results share. */
export type ChromeSearch = ReturnType<typeof useChromeSearch>;

/** One search over modules, actions and records. `onOpen` comes before the page changes. */
export function useChromeSearch(onOpen: () => void) {
  const { token, currentRoles } = useAuth();
  const listId = useId();
  const [text, setText] = useState('');
  const [marked, setMarked] = useState(0);
  const [hidden, setHidden] = useState(false);
  /** Enter was pressed while records were still searched for. */
  const [entered, setEntered] = useState(false);
  const query = text.trim();

  const allowed = useMemo(() => {
    const modules = filterModulesForRole(ALL_MODULES, currentRoles, { showAll: false });
    return { modules, ids: new Set(modules.map(({ id }) => id)) };
  }, [currentRoles]);

  const records = useRecordSearch(query, token, allowed.ids);
  const sections = query ? searchSections(query, currentRoles, allowed, records) : [];
  const rows = openableRows(sections);
  // Until the arrow keys are used, the mark is on the row that Enter opens.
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
    // A search that failed found nothing out: the results say so.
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
    /** Results float over the page: they go with the focus and come back with it. */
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
    /** Opens the marked row, once the records are there. False when nothing answers the text. */
    enter(): boolean {
      if (openMarked()) return true;
      const isSearching = records.status === 'searching';
      setEntered(isSearching);
      return isSearching;
    },
    /** For a text that finds nothing: the catalogue says so, and more can be tried there. */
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
