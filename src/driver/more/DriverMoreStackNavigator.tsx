import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';
import { useAndroidBack } from '@/navigation/workspace/useAndroidBack';
import { useBrowserBack } from '@/navigation/workspace/useBrowserBack';
import { TurnPage } from '@/ui/pages/TurnPage';

import { BackBar } from '../BackBar';
import { DriverHistoryScreen } from '../trips/DriverSafariScreen';
import { DriverDocumentsScreen } from './DriverDocumentsScreen';
import { DriverHelpScreen } from './DriverHelpScreen';
import { type DriverMorePage, DriverMoreScreen } from './DriverMoreScreen';
import { DriverSelfServiceScreen, type SelfServiceProps, type SelfServiceView } from './DriverSelfServiceScreen';
import { useRequestedModulePage } from './moduleLinks';

interface Page {
  readonly sw: string;
  readonly en: string;
  readonly Screen: ComponentType<SelfServiceProps>;
  /** The page stays open behind the menu. Otherwise, typed texts and new photos would be lost. */
  readonly isForm?: true;
}

const PAGES: Readonly<Record<DriverMorePage, Page>> = {
  DriverDocuments: { sw: 'Nyaraka', en: 'Documents', Screen: DriverDocumentsScreen, isForm: true },
  DriverHistory: { sw: 'Historia', en: 'History', Screen: DriverHistoryScreen },
  DriverHelp: { sw: 'Msaada', en: 'Help', Screen: DriverHelpScreen },
  DriverAccount: {
    sw: 'Account',
    en: 'Account',
    Screen: () => <AppScreen name="ProfileStackNavigator" props={{}} />,
    isForm: true,
  },
  DriverSelfService: { sw: 'HR yangu', en: 'My HR', Screen: DriverSelfServiceScreen, isForm: true },
};

/** The "More" tab: a menu, and the page that was chosen from it. */
export function DriverMoreStackNavigator() {
  const styles = useStyles(buildStyles);
  const [page, setPage] = useState<DriverMorePage | null>(null);
  const [opened, setOpened] = useState<readonly DriverMorePage[]>([]);
  if (page && !opened.includes(page)) setOpened([...opened, page]);
  const kept = opened.filter((each) => each === page || PAGES[each].isForm);
  const [view, setView] = useState<SelfServiceView>('hr');
  const goBack = () => setPage(null);
  useAndroidBack(page !== null, goBack);
  useBrowserBack(page !== null, goBack);
  useRequestedModulePage((place) => {
    setView(place === 'vehicle' ? 'fleet' : 'hr');
    setPage('DriverSelfService');
  });
  return (
    <View style={styles.page}>
      <TurnPage isShown={page === null}>
        <DriverMoreScreen
          onOpen={(next) => {
            setView('hr');
            setPage(next);
          }}
        />
      </TurnPage>
      {kept.map((name) => (
        <OpenPage key={name} page={PAGES[name]} isShown={name === page} view={view} onView={setView} onBack={goBack} />
      ))}
    </View>
  );
}

interface OpenPageProps extends SelfServiceProps {
  readonly page: Page;
  readonly isShown: boolean;
  onBack(): void;
}

function OpenPage({ page: { sw, en, Screen }, isShown, onBack, ...selfService }: OpenPageProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const insets = useSafeAreaInsets();
  return (
    <TurnPage isShown={isShown} style={styles.page}>
      <BackBar label={t('Rudi', 'Back')} title={t(sw, en)} top={insets.top} onBack={onBack} />
      <ScreenErrorBoundary label={t(sw, en)}>
        {/* The bar above the page already leaves space for the phone's status bar. */}
        <SafeAreaInsetsContext value={{ ...insets, top: 0 }}>
          <Screen {...selfService} />
        </SafeAreaInsetsContext>
      </ScreenErrorBoundary>
    </TurnPage>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
  });
