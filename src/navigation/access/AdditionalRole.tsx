import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ButtonPressable } from '@/ui/buttons/ButtonPressable';

interface AdditionalRoleProps {
  readonly name: string;
  onMakePrimary(): void;
  onRemove(): void;
}

export function AdditionalRole({ name, onMakePrimary, onRemove }: AdditionalRoleProps) {
  const styles = useStyles(buildStyles);
  const press = ({ pressed }: { readonly pressed: boolean }) => [styles.button, pressed && styles.pressed];
  return (
    <View style={styles.chip}>
      <Text style={styles.name}>{name}</Text>
      <ButtonPressable aria-label={`Make primary: ${name}`} onPress={onMakePrimary} style={press}>
        <Text style={styles.makePrimary}>Make primary</Text>
      </ButtonPressable>
      <ButtonPressable aria-label={`Remove ${name}`} onPress={onRemove} style={press}>
        <Text style={styles.remove}>Remove</Text>
      </ButtonPressable>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    chip: {
      maxWidth: '100%',
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      alignSelf: 'flex-start',
      paddingLeft: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    name: { flexShrink: 1, paddingRight: PREMIUM_SPACE.sm, fontSize: 14, fontWeight: '600', color: palette.ink },
    button: { minHeight: 44, justifyContent: 'center', paddingHorizontal: PREMIUM_SPACE.sm },
    pressed: { opacity: 0.6 },
    makePrimary: { fontSize: 13, fontWeight: '600', color: accentTextColour(palette) },
    remove: { fontSize: 14, fontWeight: '700', color: palette.danger },
  });
