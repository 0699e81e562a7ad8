import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { DriverLang } from '@/core/language/driverTexts';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import type { IconName } from '@/ui/icons/Icon';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { DriverRow } from '../DriverRow';
import { buildDriverStyles } from '../driverStyles';

export type DriverMorePage = 'DriverDocuments' | 'DriverHistory' | 'DriverHelp' | 'DriverAccount' | 'DriverSelfService';

interface MenuRow {
  readonly page: DriverMorePage;
  readonly icon: IconName;
  readonly title: readonly [sw: string, en: string];
  readonly line: readonly [sw: string, en: string];
}

const ROWS: readonly MenuRow[] = [
  {
    page: 'DriverDocuments',
    icon: 'document-text',
    title: ['Nyaraka', 'Documents'],
    line: ['Picha na delivery note ya safari ya sasa.', 'Photos and the current trip delivery note.'],
  },
  {
    page: 'DriverHistory',
    icon: 'time',
    title: ['Historia', 'History'],
    line: ['Safari zilizopita. Huwezi kuzibadilisha.', 'Past trips. You cannot change them.'],
  },
  {
    page: 'DriverHelp',
    icon: 'help-circle',
    title: ['Msaada', 'Help'],
    line: ['Wasiliana na ofisi.', 'Contact the office.'],
  },
  {
    page: 'DriverAccount',
    icon: 'person',
    title: ['Account', 'Account'],
    line: ['Jina, nenosiri na kutoka.', 'Name, password and sign out.'],
  },
  {
    page: 'DriverSelfService',
    icon: 'wallet',
    title: ['HR yangu', 'My HR'],
    line: ['Mshahara, mikopo, likizo na gari.', 'Salary, loans, leave and vehicle.'],
  },
];

const LANGUAGES: readonly { readonly lang: DriverLang; readonly name: string }[] = [
  { lang: 'sw', name: 'Kiswahili' },
  { lang: 'en', name: 'English' },
];

/** A menu of everything that drivers don't need every day, and the choice of language. */
export function DriverMoreScreen({ onOpen }: { onOpen(page: DriverMorePage): void }) {
  const { lang, setLang, t } = useDriverLanguage();
  const { top } = useSafeAreaInsets();
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildDriverStyles);
  return (
    <FormScrollView style={page.screen} contentContainerStyle={[styles.column, { paddingTop: top + PREMIUM_SPACE.lg }]}>
      <Text role="heading" style={styles.title}>
        {t('Zaidi', 'More')}
      </Text>
      {ROWS.map(({ page: target, icon, title, line }) => (
        <DriverRow key={target} icon={icon} title={t(...title)} line={t(...line)} onPress={() => onOpen(target)} />
      ))}
      <Text role="heading" style={styles.heading}>
        {t('Lugha', 'Language')}
      </Text>
      <View style={layout.languages}>
        {LANGUAGES.map((choice) => (
          <Pressable
            key={choice.lang}
            role="button"
            aria-label={choice.name}
            {...selectedAriaProps(choice.lang === lang)}
            onPress={() => setLang(choice.lang)}
            style={({ pressed }) => [
              styles.row,
              layout.language,
              choice.lang === lang && page.chosen,
              pressed && styles.pressed,
            ]}
          >
            <Text style={styles.text}>{choice.name}</Text>
          </Pressable>
        ))}
      </View>
    </FormScrollView>
  );
}

const layout = StyleSheet.create({
  languages: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  language: { flexGrow: 1, flexBasis: 130, justifyContent: 'center' },
});
