import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ButtonPressable } from '@/ui/buttons/ButtonPressable';
import { Spinner } from '@/ui/icons/Spinner';
import { StillTrying } from '@/ui/pages/StillTrying';

import type { DriverNextAction } from './nextAction';

interface NextActionButtonProps {
  readonly action: DriverNextAction;
  readonly busy: boolean;
  readonly sending: string;
  onPress(): void;
}

/** The button for the trip's next step. It always shows Swahili, with English below. */
export function NextActionButton({ action, busy, sending, onPress }: NextActionButtonProps) {
  const styles = useStyles(buildStyles);
  return (
    <>
      <ButtonPressable
        aria-label={`${action.sw} / ${action.label}`}
        busy={busy}
        onPress={onPress}
        style={({ pressed }) => [styles.button, pressed && styles.pressed, busy && styles.pressed]}
      >
        {busy && <Spinner color="#FFFFFF" aria-hidden />}
        <View style={styles.words}>
          <Text style={styles.main}>{busy ? sending : action.sw}</Text>
          <Text style={styles.second}>{action.label}</Text>
        </View>
      </ButtonPressable>
      <StillTrying busy={busy} />
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: PREMIUM_SPACE.md,
      minHeight: 72,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.accent,
    },
    pressed: { opacity: 0.8 },
    words: { flexShrink: 1, alignItems: 'center' },
    main: { fontSize: 22, fontWeight: '800', textAlign: 'center', color: '#FFFFFF' },
    second: { fontSize: 15, textAlign: 'center', color: '#FFFFFF' },
  });
