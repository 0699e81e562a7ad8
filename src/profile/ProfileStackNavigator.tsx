import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';
import { ScreenNote } from '@/navigation/screens/ScreenNote';
import { useAndroidBack } from '@/navigation/workspace/useAndroidBack';
import { useBrowserBack } from '@/navigation/workspace/useBrowserBack';
import { Icon } from '@/ui/icons/Icon';
import { LazyComponent } from '@/ui/lazy/LazyComponent';
import { TurnPage } from '@/ui/pages/TurnPage';

import { ADMINISTRATION_PAGES, type AdministrationPage } from './administrationPages';
import { ProfileScreen } from './ProfileScreen';

/** The Profile tab: the user's own account, and pages for administrators on top of it. */
export function ProfileStackNavigator() {
  const styles = useStyles(buildStyles);
  const [page, setPage] = useState<AdministrationPage | null>(null);
  const [opened, setOpened] = useState<readonly AdministrationPage[]>([]);
  if (page && !opened.includes(page)) setOpened([...opened, page]);
  const kept = opened.filter((each) => each === page || ADMINISTRATION_PAGES[each].isForm);
  const goBack = () => setPage(null);
  useAndroidBack(page !== null, goBack);
  useBrowserBack(page !== null, goBack);
  return (
    <View style={styles.page}>
      <TurnPage isShown={page === null}>
        <ProfileScreen onOpen={setPage} />
      </TurnPage>
      {kept.map((each) => (
        <TurnPage key={each} isShown={each === page}>
          <Administration page={each} onBack={goBack} />
        </TurnPage>
      ))}
    </View>
  );
}

interface AdministrationProps {
  readonly page: AdministrationPage;
  onBack(): void;
}

function Administration({ page, onBack }: AdministrationProps) {
  const styles = useStyles(buildStyles);
  const { top } = useSafeAreaInsets();
  const { title, source } = ADMINISTRATION_PAGES[page];
  return (
    <View style={styles.page}>
      <View style={[styles.header, { paddingTop: top }]}>
        <Pressable
          role="button"
          aria-label="Back to profile"
          onPress={onBack}
          style={({ pressed }) => [styles.back, pressed && styles.pressed]}
        >
          <Icon name="arrow-back" size={22} color="#FFFFFF" />
        </Pressable>
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
      </View>
      <ScreenErrorBoundary label={title}>
        <LazyComponent source={source} props={{}} whileLoading={<ScreenNote text="Opening…" />} />
      </ScreenErrorBoundary>
    </View>
  );
}

const buildStyles = ({ navy }: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1 },
    header: { flexDirection: 'row', alignItems: 'center', paddingRight: PREMIUM_SPACE.lg, backgroundColor: navy },
    back: { width: 52, height: 52, alignItems: 'center', justifyContent: 'center' },
    pressed: { opacity: 0.7 },
    title: { flexShrink: 1, fontSize: 17, fontWeight: '800', color: '#FFFFFF' },
  });
