import { NavigationContainer } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { DriverLanguageProvider } from '@/core/language/DriverLanguage';
import { navigationRef, showMainScreens } from '@/core/navigation/navigationRef';
import { AuthProvider } from '@/core/session/AuthProvider';
import { useAuth } from '@/core/session/useAuth';
import { CommandCenterPanel } from '@/dashboard/command-center/CommandCenterPanel';
import { AppScreensContext } from '@/navigation/screens/appScreens';
import { MainTabs } from '@/navigation/tabs/MainTabs';
import { AppShell } from '@/root/AppShell';
import { appScreens } from '@/root/appScreens';
import { type RootScreen, RootStack } from '@/root/RootStack';
import { LoginScreen } from '@/root/sign-in/LoginScreen';
import { DialogHost } from '@/ui/dialogs/DialogHost';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { lazyCode } from '@/ui/lazy/lazyCode';

const SCREENS = { ...appScreens, DashboardScreen: lazyCode(async () => Home) };
const LOGIN: readonly RootScreen[] = [{ name: 'Login', component: LoginScreen }];
const MAIN: readonly RootScreen[] = [{ name: 'Main', component: Main }];

/** The app with the command center on its home page. The page itself is still to be built. */
export default function CommandCenterPage() {
  return (
    <SafeAreaProvider>
      <AuthProvider>
        <DriverLanguageProvider>
          <NavigationContainer ref={navigationRef} documentTitle={{ enabled: false }}>
            <AppShell>
              <Session />
            </AppShell>
          </NavigationContainer>
        </DriverLanguageProvider>
      </AuthProvider>
      <DialogHost />
    </SafeAreaProvider>
  );
}

function Session() {
  const { token, loading } = useAuth();
  if (loading) return null;
  return <RootStack session={token ?? 'signed out'} screens={token ? MAIN : LOGIN} />;
}

function Main() {
  return (
    <AppScreensContext value={SCREENS}>
      <MainTabs />
    </AppScreensContext>
  );
}

function Home() {
  return (
    <FormScrollView>
      <View style={styles.page}>
        <CommandCenterPanel
          layout={globalThis.location.search === '?full' ? 'full' : 'home'}
          onOpen={(target) => showMainScreens('Modules', target)}
          onOpenTracking={() => showMainScreens('Tracking')}
        />
      </View>
    </FormScrollView>
  );
}

const styles = StyleSheet.create({ page: { padding: 12, gap: 12, paddingBottom: 100 } });
