import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { takesFileDrops } from '@/platform/fileDrops';
import { Icon } from '@/ui/icons/Icon';
import { SideScroll } from '@/ui/lists/SideScroll';

import { HoverTip } from './HoverTip';
import type { UploadIntent } from './upload';
import { isOffered } from './uploadTable';
import { uploadButtons } from './uploadTexts';

interface UploadToolbarProps {
  readonly disabled: boolean;
  onChoose(intent: UploadIntent): void;
}

/** What can be handed over, below the composer. */
export function UploadToolbar({ disabled, onChoose }: UploadToolbarProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const { isWide } = useLayoutBreakpoint();
  const buttons = uploadButtons
    .filter(({ intent }) => isOffered(intent))
    .map(({ intent, icon, title, subtitle, label, tip }) => (
      <HoverTip key={intent} tip={tip}>
        <Pressable
          role="button"
          aria-label={label}
          accessibilityHint={tip}
          disabled={disabled}
          onPress={() => onChoose(intent)}
          style={({ pressed }) => [styles.button, (pressed || disabled) && styles.faint]}
        >
          <Icon name={icon} size={20} color={accentText(palette)} />
          <View>
            <Text style={styles.title}>{title}</Text>
            <Text style={styles.subtitle}>{subtitle}</Text>
          </View>
        </Pressable>
      </HoverTip>
    ));
  if (!isWide) return <SideScroll contentStyle={styles.row}>{buttons}</SideScroll>;
  return (
    <View style={styles.bar}>
      {buttons}
      {takesFileDrops && <Text style={styles.hint}>Buruta faili popote hapa (picha, PDF, Excel)</Text>}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { gap: PREMIUM_SPACE.sm },
    bar: {
      width: '100%',
      maxWidth: TEXT_MAX_WIDTH,
      alignSelf: 'center',
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
    },
    button: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    faint: { opacity: 0.5 },
    title: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    hint: { marginLeft: 'auto', fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    subtitle: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
  });
