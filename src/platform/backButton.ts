import { BackHandler } from 'react-native';

/** Listens to Android's back button. A listener returns true if it has handled the press. */
export function registerBackButtonHandler(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
}
