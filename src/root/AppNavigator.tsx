import { useMemo } from 'react';

import { useAuth } from '@/core/session/useAuth';
import { shareIsWaitingForLogin } from '@/intake/sharedDocuments';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { type RootScreen, RootStack, type RootStackProps } from './RootStack';
import { SessionLoader } from './SessionLoader';
import { LoginScreen } from './sign-in/LoginScreen';
import { useNotificationOpening } from './useNotificationOpening';
import { useSharedFiles } from './useSharedFiles';

// The browser loads neither before somebody has signed in.
const SignedInPage = lazyPart(async () => (await import('./SignedInPage')).SignedInPage);
const DocumentReviewScreen = lazyPart(async () => (await import('@/intake/DocumentReviewScreen')).DocumentReviewScreen);

const LOGIN: RootScreen = { name: 'Login', component: LoginScreen };
const MAIN: RootScreen = { name: 'Main', component: SignedInPage };
const DOCUMENT_REVIEW: RootScreen = { name: 'DocumentReview', component: DocumentReviewScreen };

export function AppNavigator() {
  const { token, loading } = useAuth();
  useNotificationOpening();
  useSharedFiles();
  return loading ? <SessionLoader /> : <SessionScreens token={token} />;
}

function SessionScreens({ token }: { readonly token: string | null }) {
  // Where a session begins is decided once: the wait for a sign-in ends while it lasts.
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
