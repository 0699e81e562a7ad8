import { createContext, use, useId, useLayoutEffect, useRef } from 'react';

import { useOnView } from '@/core/navigation/useOnView';

/** Id of the window around a component. Empty on the page itself. */
export const WindowIdContext = createContext('');

/** True once the fields of the window around a component can get the focus. False on the page itself. */
export const WindowShownContext = createContext(false);

/** Ids of the open windows. The last one is in front. */
const windows = [''];

/** Puts a new window in front until its component is gone. Returns the window's id. */
export function useRegisterWindow(): string {
  const id = useId();
  useLayoutEffect(() => {
    windows.push(id);
    return () => {
      windows.splice(windows.indexOf(id), 1);
    };
  }, [id]);
  return id;
}

/** Returns a function that says whether the user can reach the component, because no window or panel covers it. */
export function useIsInFrontCheck(): () => boolean {
  const own = use(WindowIdContext);
  const isOnView = useOnView();
  const latest = useRef(isOnView);
  useLayoutEffect(() => {
    latest.current = isOnView;
  });
  return () => latest.current && windows.at(-1) === own;
}
