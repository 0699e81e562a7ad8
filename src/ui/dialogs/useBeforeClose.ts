import { createContext, use, useEffect, useEffectEvent } from 'react';

/**
 * Returns false if the window must stay open. `isLeaving` is true if a whole module closes, and false if a window or a
 * part of a page does.
 */
type MayClose = (isLeaving: boolean) => boolean | Promise<boolean>;

/**
 * The checks of all forms in a window or in a module's tab. They also run before a button of the page closes a form or
 * replaces its content.
 */
export type ClosingChecks = Set<MayClose>;
export const ClosingChecksContext = createContext<ClosingChecks | null>(null);

/**
 * For a form in a window: `mayClose` runs before "Close", Escape or the back button closes the window. Outside a window,
 * it runs before the module's tab closes. Use it with `confirmDiscard`, to ask before a draft is lost.
 */
export function useBeforeClose(mayClose: MayClose): void {
  const checks = use(ClosingChecksContext);
  const check = useEffectEvent(mayClose);
  useEffect(() => {
    const added = (isLeaving: boolean) => check(isLeaving);
    checks?.add(added);
    return () => void checks?.delete(added);
  }, [checks]);
}

/** For a button in a window: returns a function that runs `close`, unless a form in the window wants to stay open. */
export function useCloseIfAllowed(close: () => void): () => void {
  const checks = use(ClosingChecksContext);
  return () => void closeIfAllowed(checks, close);
}

export async function closeIfAllowed(
  checks: ClosingChecks | null,
  close: () => void,
  isLeaving = false,
): Promise<void> {
  for (const mayClose of checks ?? []) {
    const answer = mayClose(isLeaving);
    // Without a question, `close` runs at once. A text field that calls this would otherwise move its cursor.
    if (answer !== true && !(await answer)) return;
  }
  close();
}
