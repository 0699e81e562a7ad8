import { useEffect, useMemo } from 'react';

import { useAuth } from '@/core/session/useAuth';
import { shareIsWaitingForLogin } from '@/intake/sharedDocuments';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { loadFirstScreen } from './firstScreen';
import { type RootScreen, RootStack, type RootStackProps } from './RootStack';
import { SessionLoader } from './SessionLoader';
import { LoginScreen } from './sign-in/LoginScreen';
import { useNotificationOpener } from './useNotificationOpener';
import { useSharedFileOpener } from './useSharedFileOpener';

// The browser loads these screens only after the sign-in screen.
const mainScreens = lazyCode(async () => {
  // Loads at the same time. If this fails, the screen's tab says so.
  loadFirstScreen().catch(() => {});
  return (await import('./MainScreens')).MainScreens;
});
const DocumentReviewScreen = createLazyComponent(
  async () => (await import('@/intake/DocumentReviewScreen')).DocumentReviewScreen,
);

const LOGIN: RootScreen = { name: 'Login', component: LoginScreen };
const MAIN: RootScreen = { name: 'Main', component: createLazyComponent(mainScreens.load, <SessionLoader />) };
const DOCUMENT_REVIEW: RootScreen = { name: 'DocumentReview', component: DocumentReviewScreen };

export function AppNavigator() {
  const { token, loading } = useAuth();
  useNotificationOpener();
  useSharedFileOpener();
  useEffect(() => {
    // Loads the screens while the user types the password. A failure appears once they are needed.
    if (!loading) mainScreens.load().catch(() => {});
  }, [loading]);
  return loading ? <SessionLoader /> : <SessionScreens token={token} />;
}

function SessionScreens({ token }: { readonly token: string | null }) {
  // The first screen is chosen once per session, because `shareIsWaitingForLogin` changes in the meantime.
  const stack = useMemo(() => stackOf(token), [token]);
  return <RootStack {...stack} />;
}

function stackOf(token: string | null): RootStackProps {
  if (!token) return { session: 'signed out', screens: [LOGIN] };
  return {
    session: token,
    screens: shareIsWaitingForLogin() ? [DOCUMENT_REVIEW, MAIN] : [MAIN, DOCUMENT_REVIEW],
  };
}
