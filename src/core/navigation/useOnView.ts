import { NavigationContext } from '@react-navigation/native';
import { createContext, useContext, useSyncExternalStore } from 'react';

/** False inside a panel that is kept, but hidden by another one. */
export const PanelOnView = createContext(true);

/** Whether the user sees this screen: the others stay as they were left, and cost nothing. */
export function useOnView(): boolean {
  const isPanelShown = useContext(PanelOnView);
  const navigation = useContext(NavigationContext);
  const subscribe = (listener: () => void) => {
    const stops = [navigation?.addListener('focus', listener), navigation?.addListener('blur', listener)];
    return () => {
      for (const stop of stops) stop?.();
    };
  };
  const isFocused = useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true);
  return isPanelShown && isFocused;
}
