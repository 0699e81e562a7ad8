import { BackHandler } from 'react-native';

/** Hears Android's back button. A listener that answers true has taken the press. */
export function onBackButton(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
}
