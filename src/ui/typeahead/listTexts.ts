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
  /** Loading the options takes so long that something is probably wrong. */
  readonly stalled: boolean;
}

export function lookupEmptyMessage({ phase, optionCount, subject }: EmptyLookup): string {
  const records = subject?.trim() || 'records';
  if (phase === 'error' || phase === 'stalled') return `Could not load ${records}. Close the field and open it again.`;
  if (optionCount > 0) return 'No matches — try another name.';
  return phase === 'loading' ? `Loading ${records}…` : `No ${records} are available.`;
}

export function noMatchMessage(state: ListState): string {
  const { optionCount, takesNew, emptyOptionsHint, showLoadingWhenEmpty, stalled } = state;
  if (takesNew && (optionCount > 0 || !showLoadingWhenEmpty))
    return "This isn't in the list yet. It will be saved as you typed it.";
  if (optionCount > 0) return lookupEmptyMessage({ phase: 'ready', optionCount });
  if (emptyOptionsHint) return emptyOptionsHint;
  if (stalled) return lookupEmptyMessage({ phase: 'stalled', optionCount });
  return lookupEmptyMessage({ phase: showLoadingWhenEmpty ? 'loading' : 'ready', optionCount });
}

/** The message after a picker has dropped typed text. `isUnknown` means that no option matches the text. */
export function droppedTextMessage(text: string, isUnknown: boolean): string {
  return isUnknown
    ? `"${text}" isn't in the list. Choose one that is.`
    : `"${text}" was typed, but not chosen from the list.`;
}

/** The last line of a list that doesn't show all matches. Empty if the list shows them all. */
export function hiddenMatchesMessage(shown: number, total: number, hasQuery: boolean): string {
  if (total <= shown) return '';
  return hasQuery ? `${total - shown} more — keep typing to narrow.` : `Showing ${shown} of ${total} — type to search.`;
}
