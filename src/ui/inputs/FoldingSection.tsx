import type { PropsWithChildren } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';

interface FoldingSectionProps extends PropsWithChildren {
  readonly title: string;
  /** Shown below the title while the section is closed. */
  readonly hint?: string;
  readonly isOpen: boolean;
  onToggle(): void;
}

/** A title that opens and closes a form. Closing discards what was typed. */
export function FoldingSection({ title, hint, isOpen, onToggle, children }: FoldingSectionProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  return (
    <View style={styles.section}>
      <Pressable
        role="button"
        aria-label={title}
        aria-expanded={isOpen}
        onPress={onToggle}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        <View style={styles.words}>
          <Text style={styles.title}>{title}</Text>
          {!isOpen && hint && <Text style={styles.hint}>{hint}</Text>}
        </View>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={18} color={palette.muted} />
      </Pressable>
      {isOpen && children}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    section: { gap: PREMIUM_SPACE.md },
    head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    words: { flex: 1, gap: 2 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    pressed: { opacity: 0.7 },
  });
