import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { AuthContext } from '@/core/session/useAuth';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';

import { ResourceListScreen } from './ResourceListScreen';

const Stack = createNativeStackNavigator();

function Designations() {
  return <ResourceListScreen title="Designations" endpoint="/designations" />;
}

it('shows the records of an endpoint and finds them', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(() => ({
    data: {
      data: [
        { id: 1, name: 'Driver' },
        { id: 2, name: 'Mechanic' },
      ],
    },
  }));
  render(
    <AuthContext value={signedIn('Admin')}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Designations">{Designations}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </AuthContext>,
  );
  await screen.findByText('Mechanic');
  fireEvent.changeText(screen.getByPlaceholderText('Search designations...'), 'driv');
  expect(screen.queryByText('Mechanic')).toBeNull();
  screen.getByText('Driver');
});
