interface EmptyLookup {
  readonly phase: 'loading' | 'ready' | 'error' | 'stalled';
  readonly optionCount: number;
  readonly subject?: string;
}

interface ListState {
  readonly optionCount: number;
  readonly takesNew?: boolean;
  readonly emptyOptionsHint: string;
  readonly showLoadingWhenEmpty: boolean;
  /** The options have been awaited for too long. */
  readonly stalled: boolean;
}

/** Why a list has nothing to show. */
export function lookupEmptyMessage({ phase, optionCount, subject }: EmptyLookup): string {
  const records = subject?.trim() || 'records';
  if (phase === 'error' || phase === 'stalled') return `Could not load ${records}. Close the field and open it again.`;
  if (optionCount > 0) return 'No matches — try another name.';
  return phase === 'loading' ? `Loading ${records}…` : `No ${records} are available.`;
}

export function noMatchMessage(state: ListState): string {
  const { optionCount, takesNew, emptyOptionsHint, showLoadingWhenEmpty, stalled } = state;
  if (takesNew && (optionCount > 0 || !showLoadingWhenEmpty)) return 'Not in the list yet: it is saved as you type it.';
  if (optionCount > 0) return lookupEmptyMessage({ phase: 'ready', optionCount });
  if (emptyOptionsHint) return emptyOptionsHint;
  if (stalled) return lookupEmptyMessage({ phase: 'stalled', optionCount });
  return lookupEmptyMessage({ phase: showLoadingWhenEmpty ? 'loading' : 'ready', optionCount });
}

/** For text that a picker has dropped. `isUnknown` says that no option matches it. */
export function droppedTextMessage(text: string, isUnknown: boolean): string {
  return isUnknown
    ? `Nothing is called "${text}". Choose from the list.`
    : `"${text}" was typed, but not chosen from the list.`;
}

/** The last line of a list that doesn't draw every match; empty when it does. */
export function moreMessage(shown: number, total: number, hasQuery: boolean): string {
  if (total <= shown) return '';
  return hasQuery ? `${total - shown} more — keep typing to narrow.` : `Showing ${shown} of ${total} — type to search.`;
}
