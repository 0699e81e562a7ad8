/*
 * Looks up a screen's code by name in `AppScreensContext` and passes it with the properties to
 * `LazyComponent`, which loads and draws it. A retry raises a counter in the component's key, so
 * React mounts a new `LazyComponent` instead of keeping the failed one.
 */
import { type ReactNode, use, useState } from 'react';

import { sessionUserKey } from '@/core/session/sessionUserRules';
import { AuthContext } from '@/core/session/useAuth';
import { LazyComponent } from '@/ui/lazy/LazyComponent';

import { type AppScreenName, type AppScreenProps, type AppScreens, AppScreensContext } from './appScreens';
import { ScreenNote } from './ScreenNote';

interface AppScreenSlotProps<Name extends AppScreenName> {
  readonly name: Name;
  readonly props: AppScreenProps[Name];
  readonly whileLoading?: ReactNode;
  /** If missing, the nearest error boundary handles a screen that fails to load. */
  readonly whenFailed?: (error: unknown, retry: () => void) => ReactNode;
}

/** Shows a screen from a feature folder, which this folder can't import. */
export function AppScreen<Name extends AppScreenName>({
  name,
  props,
  whileLoading = <ScreenNote text="Opening…" />,
  whenFailed,
}: AppScreenSlotProps<Name>) {
  const source: AppScreens[Name] = use(AppScreensContext)[name];
  // Stays null if there is no provider or no user, and `sessionUserKey` is then called with null.
  const user = use(AuthContext)?.user ?? null;
  const [attempt, setAttempt] = useState(0);
  // Comes after `useState`, because React needs that hook called on every render.
  if (!source) return <ScreenNote text="This part of the app isn't available yet." />;
  return (
    <LazyComponent
      key={`${name} ${attempt}`}
      source={typeof source === 'function' ? source(props, sessionUserKey(user)) : source}
      props={props}
      whileLoading={whileLoading}
      whenFailed={whenFailed && ((error) => whenFailed(error, () => setAttempt(attempt + 1)))}
    />
  );
}
