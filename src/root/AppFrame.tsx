import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { isChildSchoolApp, isQimOperationsApp } from '@/core/edition/buildVariant';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { log } from '@/platform/log';
import { removeOldFiles } from '@/platform/oldFiles';
import { setPageColours } from '@/platform/setPageColours';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { CompanyApp } from './CompanyApp';

// Only special builds show these apps, so the browser must not load their code with the company's app.
const QimOperationsApp = createLazyComponent(
  async () => (await import('@/builds/operations/QimOperationsApp')).QimOperationsApp,
);
const ChildSchoolApp = createLazyComponent(
  async () => (await import('@/builds/child-school/ChildSchoolApp')).ChildSchoolApp,
);

export function AppFrame() {
  const { canvas, scheme, statusBar } = usePremiumTheme().palette;
  useEffect(() => setPageColours(scheme, canvas), [scheme, canvas]);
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
