import { NavigationContainer } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import { DriverLanguageProvider } from '@/core/language/DriverLanguage';
import { navigationRef } from '@/core/navigation/navigationRef';
import { AuthContext, type AuthContextValue } from '@/core/session/useAuth';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';

import { AppNavigator } from './AppNavigator';
import { AppShell } from './AppShell';

/** The normal app: everything inside sees the session, the driver's language and the theme. */
export function CompanyApp() {
  const { navigationTheme, palette } = usePremiumTheme();
  return (
    <SafeAreaProvider>
      <AuthContext value={SIGNED_OUT}>
        <DriverLanguageProvider>
          <NavigationContainer
            ref={navigationRef}
            theme={navigationTheme}
            documentTitle={{ formatter: () => getAppDisplayName() }}
          >
            <StatusBar style={palette.statusBar} />
            <AppShell>
              <AppNavigator />
              {/* The hosts for shared reports and captured pictures stand here, in this order. */}
            </AppShell>
          </NavigationContainer>
        </DriverLanguageProvider>
      </AuthContext>
    </SafeAreaProvider>
  );
}

/** Until the session has its provider nobody can sign in. */
const SIGNED_OUT: AuthContextValue = {
  token: null,
  user: null,
  displayRole: '',
  currentRole: '',
  currentRoles: [],
  canViewFullTruckFleet: false,
  loading: false,
  submitting: false,
  login: () => Promise.reject(new Error('Unable to login right now.')),
  logout: () => Promise.resolve(),
  refreshProfile: () => Promise.resolve(),
};
