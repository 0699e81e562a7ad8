import { type PressableProps, StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_TYPE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';

import { ButtonPressable } from './ButtonPressable';

interface ExportButtonProps extends Pick<PressableProps, 'aria-label' | 'disabled'> {
  readonly label: string;
  /**
   * Colour of the label and the border. Exports have no filled background, because they matter less than other buttons.
   */
  readonly colour?: string;
  /** The button ignores presses, but keeps the keyboard focus. */
  readonly busy?: boolean;
  /** If this returns a promise, the button is busy until the file is ready. */
  onPress(): unknown;
}

/** Exports what is on screen as a file. */
export function ExportButton({
  label,
  colour: own,
  busy = false,
  disabled = false,
  onPress,
  ...name
}: ExportButtonProps) {
  const { palette } = usePremiumTheme();
  const { isWide } = useLayoutBreakpoint();
  const [guard, isExporting] = useActionGuard();
  const isBusy = busy || isExporting;
  const colour = own ?? accentTextColour(palette);
  const start = () => {
    const work = onPress();
    if (work instanceof Promise) void guard(() => work);
  };
  return (
    <ButtonPressable
      aria-label={label}
      {...name}
      busy={isBusy}
      disabled={disabled}
      onPress={start}
      style={[styles.target, isWide && styles.pointed]}
    >
      {({ pressed }) => (
        <View style={[styles.button, { borderColor: `${colour}55` }, (pressed || isBusy || disabled) && styles.pale]}>
          <Text style={[styles.text, { color: colour }]}>{label}</Text>
        </View>
      )}
    </ButtonPressable>
  );
}

const styles = StyleSheet.create({
  target: { minHeight: 44, justifyContent: 'center' },
  pointed: { minHeight: 38 },
  button: { borderWidth: 1, borderRadius: 8, paddingHorizontal: 8, paddingVertical: 4 },
  pale: { opacity: 0.6 },
  text: { fontSize: PREMIUM_TYPE.caption, fontWeight: '600', textAlign: 'center' },
});
