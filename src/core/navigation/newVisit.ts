import {
  createContext,
  type Dispatch,
  type SetStateAction,
  useContext,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from 'react';

/**
 * Another text each time that a number, an alert or a link opens the screen inside. Undefined when the user comes back
 * by a menu: then the screen stays as it was left.
 */
export const NewVisitContext = createContext<string | undefined>(undefined);

/**
 * Calls `clear` when a number, an alert or a link opens a screen that is open already: no search or filter of an
 * earlier visit may hide the records behind the link. Never clear what the user has typed into a form.
 */
export function useNewVisit(clear: () => void): void {
  const visit = useContext(NewVisitContext);
  const [first] = useState(visit);
  const clearNow = useEffectEvent(clear);
  useLayoutEffect(() => {
    if (visit && visit !== first) clearNow();
  }, [visit, first]);
}

/** `useState` for a search or a filter: each new visit starts with `initialValue` again. */
export function useVisitState<T>(initialValue: T | (() => T)): [T, Dispatch<SetStateAction<T>>] {
  const [value, setValue] = useState(initialValue);
  useNewVisit(() => setValue(initialValue));
  return [value, setValue];
}
