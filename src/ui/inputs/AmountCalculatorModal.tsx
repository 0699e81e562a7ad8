import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View, type ViewInstance } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { registerHardwareKeyHandler } from '@/platform/hardwareKeys';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { BACKDROP_COLOUR, floatingCardStyle, OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { Icon } from '@/ui/icons/Icon';

import { type AmountFormat, formatExpressionResult, formatPreview, pressCalculatorKey } from './amountExpression';
import { keepFocusViewProps } from './keepFocus';

interface CalculatorProps {
  readonly title?: string;
  readonly initialExpression?: string;
  readonly amountFormat?: AmountFormat;
  readonly maxDecimals?: number;
  onClose(): void;
  /** Gets the result as it is written in a field, such as "1,500". */
  onUseAmount(text: string): void;
}

const KEYS = [
  ['C', '⌫', '(', ')'],
  ['7', '8', '9', '÷'],
  ['4', '5', '6', '×'],
  ['1', '2', '3', '-'],
  ['0', '.', '=', '+'],
] as const;

/** Names of keys on a computer's keyboard. */
const HARDWARE_KEYS: Readonly<Record<string, string>> = {
  '*': '×',
  x: '×',
  '/': '÷',
  Backspace: '⌫',
  Delete: 'C',
};
const ALL_KEYS: ReadonlySet<string> = new Set(KEYS.flat());

/** Starts with `initialExpression` each time it opens. */
export function AmountCalculatorModal({ visible, ...calculator }: CalculatorProps & { readonly visible: boolean }) {
  return visible ? <Calculator key={calculator.initialExpression} {...calculator} /> : null;
}

function Calculator({
  title = 'Calculator',
  initialExpression = '',
  amountFormat = 'whole',
  maxDecimals = 2,
  onClose,
  onUseAmount,
}: CalculatorProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const [shown, setShown] = useState(() => ({ expression: initialExpression.replaceAll(',', ''), isAmount: true }));
  const { expression } = shown;
  const confirmButton = useRef<ViewInstance>(null);

  const press = (key: string) => setShown((before) => pressCalculatorKey(before, key, amountFormat, maxDecimals));

  const takeHardwareKey = useEffectEvent((typed: string) => {
    const key = HARDWARE_KEYS[typed] ?? typed;
    if (!ALL_KEYS.has(key)) return false;
    press(key);
    return true;
  });
  useEffect(() => registerHardwareKeyHandler((typed) => takeHardwareKey(typed)), []);

  const takeAmount = () => {
    const result = formatExpressionResult(expression, amountFormat, maxDecimals);
    if (result === null) return;
    onUseAmount(result);
    onClose();
  };

  return (
    <OverlayWindow
      animationType="fade"
      aria-label={title}
      onShow={() => confirmButton.current?.focus()}
      onRequestClose={onClose}
    >
      <View style={styles.page}>
        <Pressable aria-hidden tabIndex={-1} onPress={onClose} style={styles.shade} />
        <ScrollView keyboardShouldPersistTaps="handled" style={styles.card} contentContainerStyle={styles.content}>
          <View style={styles.header}>
            <Text role="heading" numberOfLines={1} style={styles.title}>
              {title}
            </Text>
            <Pressable role="button" aria-label="Close calculator" onPress={onClose} style={styles.close}>
              <Icon name="close" size={22} color={palette.muted} />
            </Pressable>
          </View>

          <View style={styles.display}>
            <View style={styles.lastLines}>
              <Text style={styles.expression}>{expression || '0'}</Text>
            </View>
            <View style={styles.result}>
              <Text style={styles.resultCaption}>Result</Text>
              <Text accessibilityLiveRegion="polite" style={styles.preview}>
                {formatPreview(expression, amountFormat, maxDecimals)}
              </Text>
            </View>
          </View>

          {KEYS.map((row) => (
            <View key={row[0]} style={styles.row}>
              {row.map((key) => (
                <CalculatorKey key={key} name={key} onPress={() => press(key)} />
              ))}
            </View>
          ))}
          <ActionButton ref={confirmButton} label="Use amount" onPress={takeAmount} />
        </ScrollView>
      </View>
    </OverlayWindow>
  );
}

function CalculatorKey({ name, onPress }: { readonly name: string; onPress(): void }) {
  const styles = useStyles(buildStyles);
  const tone = '+-×÷='.includes(name) ? 'operator' : 'C⌫'.includes(name) ? 'editing' : 'digit';
  return (
    <Pressable
      role="button"
      aria-label={`Calculator ${name}`}
      onPress={onPress}
      {...keepFocusViewProps()}
      style={({ pressed }) => [styles.key, styles[tone], name === '0' && styles.zero, pressed && styles.pressed]}
    >
      <Text style={[styles.keyText, styles[`${tone}Text`]]}>{name}</Text>
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: PREMIUM_SPACE.lg },
    shade: { ...StyleSheet.absoluteFill, backgroundColor: BACKDROP_COLOUR },
    card: { ...floatingCardStyle(palette), flexGrow: 0, maxWidth: 360 },
    content: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.lg },
    header: { flexDirection: 'row', alignItems: 'center', marginTop: -PREMIUM_SPACE.sm },
    title: { flex: 1, fontSize: 18, fontWeight: '800', color: palette.ink },
    close: {
      width: 44,
      height: 44,
      marginRight: -PREMIUM_SPACE.sm,
      alignItems: 'center',
      justifyContent: 'center',
    },
    display: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    // Shows the end of a long expression. The fixed height keeps a second line from moving the keys.
    lastLines: { height: 56, justifyContent: 'flex-end', overflow: 'hidden' },
    expression: { fontSize: 20, lineHeight: 28, textAlign: 'right', color: palette.muted },
    result: { flexDirection: 'row', alignItems: 'baseline', gap: PREMIUM_SPACE.md },
    resultCaption: {
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
      letterSpacing: 0.6,
      textTransform: 'uppercase',
      color: palette.muted,
    },
    preview: {
      flex: 1,
      minWidth: 0,
      fontSize: 24,
      lineHeight: 32,
      fontWeight: '800',
      textAlign: 'right',
      color: palette.ink,
    },
    row: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    key: {
      flex: 1,
      minHeight: 48,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: PREMIUM_RADIUS.control,
    },
    // As wide as two keys and the gap between them.
    zero: { flexGrow: 2, flexBasis: PREMIUM_SPACE.sm },
    pressed: { opacity: 0.6 },
    keyText: { fontSize: 20, fontWeight: '700' },
    digit: { backgroundColor: palette.canvas },
    digitText: { color: palette.ink },
    operator: { backgroundColor: palette.accentSoft },
    operatorText: { color: accentTextColour(palette) },
    editing: { backgroundColor: palette.dangerSoft },
    editingText: { color: palette.danger },
  });
