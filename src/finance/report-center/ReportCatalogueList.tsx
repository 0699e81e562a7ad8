import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

import { type ReportCatalogEntry, searchReports } from './reportCatalogue';

interface ReportCatalogueListProps {
  readonly reports: readonly ReportCatalogEntry[];
  readonly chosen: ReportCatalogEntry | undefined;
  /** True if the user's role can't see all reports. */
  readonly hidesSome: boolean;
  onChoose(report: ReportCatalogEntry): void;
}

export function ReportCatalogueList({ reports, chosen, hidesSome, onChoose }: ReportCatalogueListProps) {
  const styles = useStyles(buildStyles);
  const [search, setSearch] = useState('');
  const found = searchReports(reports, search);
  return (
    <View style={styles.list}>
      <SearchTextField
        accessibilityLabel="Search reports"
        placeholder="Search report..."
        autoCapitalize="none"
        value={search}
        onChangeText={setSearch}
        containerStyle={styles.search}
      />
      {hidesSome && (
        <Text style={styles.text}>
          Ripoti zingine zimefichwa kwa jukumu lako (weka “Onyesha moduli zote” kwenye orodha ya Modules).
        </Text>
      )}
      <View style={styles.cards}>
        {found.map((report) => {
          const isChosen = report === chosen;
          return (
            <Pressable
              key={report.id}
              role="button"
              aria-label={report.title}
              {...selectedAriaProps(isChosen)}
              onPress={() => onChoose(report)}
              style={({ pressed }) => [styles.card, isChosen && styles.chosen, pressed && styles.pressed]}
            >
              <Text style={[styles.title, isChosen && styles.chosenTitle]}>{report.title}</Text>
              {isChosen && <Text style={styles.chosenTitle}>Loaded report</Text>}
            </Pressable>
          );
        })}
      </View>
      {found.length === 0 && <Text style={styles.text}>No reports match your search.</Text>}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    list: { gap: PREMIUM_SPACE.sm },
    search: { maxWidth: 480 },
    cards: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    card: {
      flexGrow: 1,
      flexBasis: 300,
      maxWidth: '100%',
      minHeight: 56,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    chosen: selectedStyle(palette),
    pressed: { opacity: 0.8 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    chosenTitle: { color: selectedTextColour(palette) },
    text: { maxWidth: TEXT_MAX_WIDTH, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
