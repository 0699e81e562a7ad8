import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { takeAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { navigationRef } from '@/core/navigation/navigationRef';
import { AuthContext, type AuthContextValue } from '@/core/session/useAuth';
import { registerClosableWindow } from '@/ui/dialogs/closeOpenWindows';

import { setForegroundState } from '../../test/platform/appState';
import { answerRequests, sentRequests } from '../../test/platform/httpTransport';
import { storedTexts } from '../../test/platform/keyValueStore';
import { openLink, setLaunchLink } from '../../test/platform/links';
import { pushDevice, tapNotification } from '../../test/platform/pushService';
import { setSharedFile } from '../../test/platform/shareInbox';
import { signedIn, signedOut } from '../../test/sessions';
import { AppNavigator } from './AppNavigator';

const ID = '11111111-2222-4333-8444-555555555555';
const PENDING = 'harbo.pendingNotificationId';
const SHARE_LINK = 'zivoviviruradov://document-review?from=share';

// Users without a role have only the Profile tab.
const juma = { ...signedIn('', 'Juma'), logout: jest.fn(async () => {}) };
const asha = signedIn('', 'Asha');
const restoring = { ...signedOut, loading: true };

function app(session: AuthContextValue) {
  return (
    <AuthContext value={session}>
      <NavigationContainer ref={navigationRef}>
        <AppNavigator />
      </NavigationContainer>
    </AuthContext>
  );
}

/** Renders the app in a session. The returned function changes to another session. */
async function startApp(session: AuthContextValue) {
  const { rerender } = render(app(session));
  await settle();
  return async (next: AuthContextValue) => {
    rerender(app(next));
    await settle();
  };
}

function settle() {
  return act(() => jest.advanceTimersByTimeAsync(20));
}

const routeName = () => navigationRef.getRootState()?.routes.at(-1)?.name;
const openings = () => sentRequests.map(({ url }) => url).filter((url) => url.endsWith('/open'));

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  answerRequests(() => ({ data: { data: { screen: 'leave', record_id: 17, event_type: 'asked' } } }));
  storedTexts.clear();
  setLaunchLink(null);
  setSharedFile(null);
  pushDevice.launchingTap = undefined;
});

it('shows the loader, the sign-in and the main screens, with no way back across a sign-out', async () => {
  const enter = await startApp(restoring);
  screen.getByText('Loading your session / Inapakia akaunti…');
  await enter(signedOut);
  expect(routeName()).toBe('Login');
  await enter(juma);
  await screen.findByText('Juma');
  fireEvent.press(screen.getByRole('button', { name: 'Log out' }));
  await settle();
  expect(juma.logout).toHaveBeenCalledTimes(1);

  act(() => navigationRef.navigate('DocumentReview'));
  await enter(signedOut);
  expect([routeName(), navigationRef.canGoBack()]).toEqual(['Login', false]);
  await enter(juma);
  expect(routeName()).toBe('Main');
  act(() => navigationRef.navigate('DocumentReview'));
  await enter(asha);
  expect([routeName(), navigationRef.canGoBack()]).toEqual(['Main', false]);
});

describe('a tapped notification', () => {
  it('opens once, from wherever the user is', async () => {
    await startApp(juma);
    act(() => navigationRef.navigate('DocumentReview'));
    tapNotification({ notificationId: ID });
    tapNotification({ notificationId: ID });
    await waitFor(() => expect(routeName()).toBe('Main'));
    expect(navigationRef.canGoBack()).toBe(false);
    expect(takeAuthorizedDestination()).toMatchObject({ screen: 'leave', recordId: '17' });
    expect(openings()).toEqual([expect.stringContaining(`/notifications/${ID}/open`)]);
  });

  it('asks again at the next tap if the user has kept a form open', async () => {
    await startApp(juma);
    const closed = registerClosableWindow(() => {});
    tapNotification({ notificationId: ID });
    await act(() => jest.advanceTimersByTimeAsync(2_000));
    expect(takeAuthorizedDestination()).toBeNull();
    closed();
    tapNotification({ notificationId: ID });
    await settle();
    expect(takeAuthorizedDestination()).toMatchObject({ recordId: '17' });
  });

  it('waits for the sign-in and survives a failure of the server', async () => {
    const enter = await startApp(signedOut);
    tapNotification({ notificationId: ID });
    await settle();
    expect(storedTexts.get(PENDING)).toBe(ID);

    answerRequests(() => ({ status: 404 }));
    await enter(juma);
    await waitFor(() => expect(openings()).toHaveLength(1));
    await settle();
    expect([storedTexts.get(PENDING), takeAuthorizedDestination()]).toEqual([ID, null]);

    answerRequests(() => ({ data: { screen: 'leave' } }));
    tapNotification({ notificationId: ID });
    await waitFor(() => expect(storedTexts.has(PENDING)).toBe(false));
    expect(takeAuthorizedDestination()).toBeNull();
  });

  it('is kept when there is no network, and opens at the next start', async () => {
    answerRequests();
    const enter = await startApp(juma);
    tapNotification({ notificationId: ID });
    await act(() => jest.advanceTimersByTimeAsync(10_000));
    expect([storedTexts.get(PENDING), takeAuthorizedDestination()]).toEqual([ID, null]);

    answerRequests(() => ({ data: { screen: 'leave', record_id: 17 } }));
    await enter(signedOut);
    await enter(juma);
    await waitFor(() => expect(storedTexts.has(PENDING)).toBe(false));
    expect(takeAuthorizedDestination()).toMatchObject({ recordId: '17' });
  });

  it('comes before one that was kept from earlier', async () => {
    storedTexts.set(PENDING, ID);
    const newer = ID.replace('1111', '9999');
    answerRequests(async ({ url }) => {
      const isKept = url.includes(ID);
      if (isKept) await new Promise((resolve) => setTimeout(resolve, 500));
      return { data: { screen: 'leave', record_id: isKept ? 1 : 2 } };
    });
    await startApp(juma);
    tapNotification({ notificationId: newer });
    await act(() => jest.advanceTimersByTimeAsync(2_000));
    expect(takeAuthorizedDestination()).toMatchObject({ recordId: '2' });
  });

  it('that launched the app opens when the session is restored', async () => {
    pushDevice.launchingTap = { notificationId: ID };
    const enter = await startApp(restoring);
    expect([storedTexts.get(PENDING), pushDevice.launchingTap]).toEqual([ID, undefined]);
    await enter(juma);
    await waitFor(() => expect(takeAuthorizedDestination()).not.toBeNull());
  });

  it('never reaches another user', async () => {
    const enter = await startApp({ ...juma, loading: true });
    tapNotification({ notificationId: ID });
    await settle();
    await enter(asha);
    await settle();
    expect([storedTexts.get(PENDING), openings().length]).toEqual([ID, 0]);

    await enter(juma);
    await waitFor(() => expect(storedTexts.has(PENDING)).toBe(false));
    await enter(asha);
    expect(takeAuthorizedDestination()).toBeNull();
  });
});

describe('a shared file', () => {
  const slip = { name: 'slip.pdf', uri: 'content://slip' };

  it('waits for the sign-in, which then begins with it', async () => {
    setLaunchLink(SHARE_LINK);
    const enter = await startApp(signedOut);
    await enter(juma);
    expect(routeName()).toBe('DocumentReview');
    fireEvent.press(await screen.findByRole('button', { name: 'Rudi / Back' }));
    expect([routeName(), navigationRef.canGoBack()]).toEqual(['Main', false]);

    await enter(signedOut);
    await enter(juma);
    expect(routeName()).toBe('Main');
    openLink('zivoviviruradov://elsewhere');
    expect(routeName()).toBe('Main');
    openLink(SHARE_LINK);
    await settle();
    expect(routeName()).toBe('DocumentReview');
  });

  it('opens once in a session, and tears nobody away from another screen', async () => {
    setSharedFile(slip);
    const enter = await startApp(juma);
    expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'DocumentReview', params: { file: slip } });
    await enter(signedOut);
    await enter(asha);
    expect(routeName()).toBe('Main');
    // Juma's file must not appear for Asha.
    act(() => navigationRef.navigate('DocumentReview'));
    await settle();
    expect(screen.queryByText(/slip\.pdf/)).toBeNull();
    act(() => navigationRef.goBack());

    setSharedFile({ ...slip, uri: 'content://other' });
    setForegroundState('active');
    await settle();
    expect(routeName()).toBe('Main');
    act(() => navigationRef.navigate('DocumentReview'));
    setForegroundState('active');
    await settle();
    expect(navigationRef.getCurrentRoute()?.params).toMatchObject({ file: { uri: 'content://other' } });
  });
});
