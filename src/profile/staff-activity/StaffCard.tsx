import { Pressable, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { type ActiveStaff, formatEventCount, personLine } from './staffActivity';

interface StaffCardProps {
  readonly person: ActiveStaff;
  readonly isChosen: boolean;
  onPress(): void;
}

export function StaffCard({ person, isChosen, onPress }: StaffCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const { name, isActive, eventCount } = person;
  return (
    <View style={own.row}>
      <Pressable
        role="button"
        aria-label={name}
        {...selectedAriaProps(isChosen)}
        onPress={onPress}
        style={({ pressed }) => [styles.card, own.card, isChosen && styles.chosen, pressed && own.pressed]}
      >
        <View style={own.words}>
          <Text style={styles.strong}>{name}</Text>
          <Text style={styles.hint}>{personLine(person)}</Text>
        </View>
        <View style={own.facts}>
          <Text style={styles.text}>{formatEventCount(eventCount)}</Text>
          <Text style={[styles.hint, isActive ? own.active : own.inactive]}>{isActive ? 'Active' : 'Inactive'}</Text>
        </View>
      </Pressable>
    </View>
  );
}

const buildStyles = ({ success, danger }: PremiumPalette) =>
  StyleSheet.create({
    row: { paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
    card: { flexDirection: 'row', alignItems: 'center', minHeight: 60, paddingVertical: PREMIUM_SPACE.sm },
    pressed: { opacity: 0.8 },
    words: { flex: 1 },
    facts: { alignItems: 'flex-end' },
    active: { color: success },
    inactive: { color: danger },
  });
