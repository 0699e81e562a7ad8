import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';

interface PrimaryRoleReplacementProps {
  /** Names of the old and the new primary role. */
  readonly previous: string;
  readonly next: string;
  onReplace(retainPrevious: boolean): void;
  onCancel(): void;
}

/** Asks whether the user keeps the old primary role as an additional one. */
export function PrimaryRoleReplacement({ previous, next, onReplace, onCancel }: PrimaryRoleReplacementProps) {
  const styles = useStyles(buildStyles);
  // The pressed role may be far away, and the keyboard may be open.
  const box = useScrollIntoView(true, () => {});
  return (
    <View ref={box} collapsable={false} aria-live="polite" style={styles.box}>
      <Text style={styles.question}>{`Replace ${previous} with ${next}?`}</Text>
      <Text style={styles.explanation}>
        {`Choose whether ${previous} is removed from this user or kept as an additional role. The ${previous} role itself is not deleted.`}
      </Text>
      <ActionButton tone="danger" label={`Replace and remove ${previous}`} onPress={() => onReplace(false)} />
      <ActionButton tone="plain" label={`Replace and keep ${previous} as additional`} onPress={() => onReplace(true)} />
      <ActionButton tone="quiet" label="Cancel" onPress={onCancel} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      padding: PREMIUM_SPACE.md,
      gap: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.danger,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    question: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, fontWeight: '700', color: palette.ink },
    explanation: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.ink },
  });
