import * as Linking from 'expo-linking';

/** The link that started the app, if one did. */
export function launchLink(): Promise<string | null> {
  return Linking.getInitialURL();
}

/** Hears every link that reaches the running app; returns the function that stops listening. */
export function onLink(listener: (address: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
  return () => subscription.remove();
}
