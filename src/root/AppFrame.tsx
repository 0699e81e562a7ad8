import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { isChildSchoolApp, isQimOperationsApp } from '@/core/edition/buildVariant';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { log } from '@/platform/log';
import { removeOldFiles } from '@/platform/oldFiles';
import { paintPage } from '@/platform/pageColours';
import { lazyPart } from '@/ui/lazy/lazyPart';

// A build shows only one of these apps, so the browser must not load the code of the others.
const CompanyApp = lazyPart(async () => (await import('./CompanyApp')).CompanyApp);
const QimOperationsApp = lazyPart(async () => (await import('@/builds/operations/QimOperationsApp')).QimOperationsApp);
const ChildSchoolApp = lazyPart(async () => (await import('@/builds/child-school/ChildSchoolApp')).ChildSchoolApp);

export function AppFrame() {
  const { canvas, scheme, statusBar } = usePremiumTheme().palette;
  useEffect(() => paintPage(scheme, canvas), [scheme, canvas]);
  useEffect(() => {
    removeOldFiles().catch((error) => log.warn("Couldn't delete old files from the cache.", error));
  }, []);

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
