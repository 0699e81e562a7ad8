import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { accessTokenWith } from '../../../test/accessTokens';
import { answerRequests } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { secureItems } from '../../../test/platform/secureStore';
import { AuthProvider } from './AuthProvider';
import { applyRefreshedAccessToken, readSessionAccessToken } from './tokenBridge';
import { useAuth } from './useAuth';

let draws = 0;

function Screen() {
  const { loading, user, currentRoles, canViewFullTruckFleet } = useAuth();
  draws += 1;
  return <Text>{[loading, user?.name, currentRoles.join(' and '), canViewFullTruckFleet].join(', ')}</Text>;
}

it('gives the screens the session, and redraws none of them for a renewed token', async () => {
  const user = { id: '7', name: 'Asha', email: 'asha@x.tz', role_name: 'Driver' };
  secureItems.set('qim_auth_token', accessTokenWith({ sub: '7' }));
  storedTexts.set('qim_owner_user_cache_v1', JSON.stringify(user));
  let answer = () => {};
  answerRequests(async () => {
    await new Promise<void>((resolve) => {
      answer = resolve;
    });
    return { data: { data: { ...user, role_names: ['Driver', 'Clerk'] } } };
  });

  render(
    <AuthProvider>
      <Screen />
    </AuthProvider>,
  );
  screen.getByText('true, , , false');
  await screen.findByText('false, Asha, Driver, false');
  await act(async () => answer());
  await screen.findByText('false, Asha, Driver and Clerk, true');

  const before = draws;
  await act(() => applyRefreshedAccessToken('renewed'));
  expect([readSessionAccessToken(), draws]).toEqual(['renewed', before]);
});
