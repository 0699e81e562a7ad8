import { NavigationContainer } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { DriverLanguageProvider } from '@/core/language/DriverLanguage';
import { navigationRef } from '@/core/navigation/navigationRef';
import { AuthProvider } from '@/core/session/AuthProvider';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { firstWindowMetrics } from '@/platform/windowMetrics';
import { GlobalReportPictureCapture } from '@/reports/sharing/GlobalReportPictureCapture';
import { NativeShareChromeHost } from '@/reports/sharing/NativeShareChromeHost';

import { AppNavigator } from './AppNavigator';
import { AppShell } from './AppShell';

export function CompanyApp() {
  const { navigationTheme, palette } = usePremiumTheme();
  return (
    <SafeAreaProvider initialMetrics={firstWindowMetrics}>
      <AuthProvider>
        <DriverLanguageProvider>
          {/* The browser tab's title comes from the open module instead. */}
          <NavigationContainer ref={navigationRef} theme={navigationTheme} documentTitle={{ enabled: false }}>
            <StatusBar style={palette.statusBar} />
            <AppShell>
              <AppNavigator />
              <NativeShareChromeHost />
              <GlobalReportPictureCapture />
            </AppShell>
          </NavigationContainer>
        </DriverLanguageProvider>
      </AuthProvider>
    </SafeAreaProvider>
  );
}
