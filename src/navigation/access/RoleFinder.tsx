import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { HiddenMatches } from '@/ui/lists/HiddenMatches';

import type { RoleOption } from './roleAssignment';

const MAX_ROWS = 12;

interface RoleFinderProps {
  readonly placeholder: string;
  readonly query: string;
  onQuery(text: string): void;
  /** The roles that match the query. */
  readonly found: readonly RoleOption[];
  /** Shown before each role's name, such as "Add". */
  readonly verb?: string;
  onPick(roleId: string): void;
}

/** A search field for roles, with the matching roles below. */
export function RoleFinder({ placeholder, query, onQuery, found, verb, onPick }: RoleFinderProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.finder}>
      <SearchTextField placeholder={placeholder} value={query} onChangeText={onQuery} />
      <View style={styles.rows}>
        {found.slice(0, MAX_ROWS).map(({ id, label }) => (
          <Pressable
            key={id}
            role="button"
            onPress={() => onPick(id)}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            <Text style={styles.label}>{verb ? `${verb} ${label}` : label}</Text>
          </Pressable>
        ))}
      </View>
      <HiddenMatches shown={MAX_ROWS} total={found.length} search={query} />
      {found.length === 0 && query.trim() !== '' && <Text style={styles.none}>No matches</Text>}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    finder: { gap: PREMIUM_SPACE.sm },
    rows: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    row: {
      minHeight: 44,
      maxWidth: '100%',
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    pressed: { opacity: 0.7 },
    label: { fontSize: 14, fontWeight: '600', color: accentTextColour(palette) },
    none: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
