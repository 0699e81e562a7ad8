import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { isChildSchoolApp, isQimOperationsApp } from '@/core/edition/buildVariant';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { paintPage } from '@/platform/pageColours';
import { lazyPart } from '@/ui/lazy/lazyPart';

// A build shows only one of these apps, so the browser must not load the code of the others.
const CompanyApp = lazyPart(async () => (await import('./CompanyApp')).CompanyApp);
const QimOperationsApp = lazyPart(async () => (await import('@/builds/operations/QimOperationsApp')).QimOperationsApp);
const ChildSchoolApp = lazyPart(async () => (await import('@/builds/child-school/ChildSchoolApp')).ChildSchoolApp);

export function AppFrame() {
  const { canvas, scheme, statusBar } = usePremiumTheme().palette;
  useEffect(() => paintPage(scheme, canvas), [scheme, canvas]);

  if (isQimOperationsApp()) {
    return (
      <SafeAreaProvider>
        <StatusBar style="dark" />
        <QimOperationsApp />
      </SafeAreaProvider>
    );
  }
  if (isChildSchoolApp()) {
    return (
      <SafeAreaProvider>
        <StatusBar style={statusBar} />
        <ChildSchoolApp />
      </SafeAreaProvider>
    );
  }
  return <CompanyApp />;
}
