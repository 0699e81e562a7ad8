import { NavigationContext } from '@react-navigation/native';
import { createContext, useContext, useSyncExternalStore } from 'react';

/** False inside a panel that stays open, but is hidden by another panel. */
export const PanelOnView = createContext(true);

/** True while the user sees this screen. Hidden screens stay as they are and should do no work. */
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
