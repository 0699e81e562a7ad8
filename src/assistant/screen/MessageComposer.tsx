import { type ReactNode, type Ref, useState } from 'react';
import { StyleSheet, TextInput, type TextInputInstance, View } from 'react-native';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';

import { CHAT_TEXTS } from './chatTexts';

interface MessageComposerProps {
  readonly ref: Ref<TextInputInstance>;
  readonly text: string;
  onType(text: string): void;
  readonly isBusy: boolean;
  readonly hasMicrophone: boolean;
  onSend(): void;
  onFocusChange(isFocused: boolean): void;
  readonly above: ReactNode;
  /** Replaces the text field, for example while the microphone is open. */
  readonly inPlace: ReactNode;
  readonly beside: ReactNode;
  readonly below: ReactNode;
}

/** Whether Enter sends the message. In browsers, Shift and Enter start a new line. Phones have a send key instead. */
function sendsByEnter(press: object): boolean {
  return 'key' in press && press.key === 'Enter' && 'shiftKey' in press && !press.shiftKey && !isComposing(press);
}

/** In languages such as Japanese, Enter first completes a word. */
function isComposing(press: object): boolean {
  return 'isComposing' in press && press.isComposing === true;
}

/** Number of lines that the text needs, up to five. */
function rowsFor(text: string): number {
  const lines = text.split('\n').reduce((sum, line) => sum + Math.max(1, Math.ceil(line.length / 45)), 0);
  return Math.min(lines, 5);
}

/** Smallest width of the window, in pixels, for a placeholder with examples on one line. */
const ROOM_FOR_EXAMPLES = 1200;

/** The text field for messages. Users can write the next message while one is being answered. */
export function MessageComposer({
  ref,
  text,
  onType,
  isBusy,
  hasMicrophone,
  onSend,
  onFocusChange,
  above,
  inPlace,
  beside,
  below,
}: MessageComposerProps) {
  const styles = useStyles(buildStyles);
  const field = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const { width } = useLayoutBreakpoint();
  const [isFocused, setIsFocused] = useState(false);
  const placeholder = hasMicrophone ? CHAT_TEXTS.placeholderWithMic : CHAT_TEXTS.placeholder;
  const follow = (now: boolean) => {
    setIsFocused(now);
    onFocusChange(now);
  };
  return (
    <View style={styles.bar}>
      {above}
      {inPlace || (
        <View style={styles.row}>
          {beside}
          <TextInput
            ref={ref}
            aria-label="Message"
            value={text}
            onChangeText={onType}
            placeholder={width < ROOM_FOR_EXAMPLES ? CHAT_TEXTS.shortPlaceholder : placeholder}
            placeholderTextColor={palette.muted}
            multiline
            // Phones make the field as high as its text, but never higher than this number of lines.
            numberOfLines={getDeviceInfo().os === 'web' ? rowsFor(text) : undefined}
            returnKeyType="send"
            submitBehavior="submit"
            onSubmitEditing={onSend}
            onKeyPress={(event) => {
              if (!sendsByEnter(event.nativeEvent)) return;
              event.preventDefault();
              onSend();
            }}
            onFocus={() => follow(true)}
            onBlur={() => follow(false)}
            style={[field.box, field.text, styles.input, isFocused && field.focused]}
          />
          <ActionButton
            label="Tuma"
            accessibilityLabel="Tuma: send message"
            busy={isBusy}
            disabled={!text.trim()}
            onPress={onSend}
          />
        </View>
      )}
      {below}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.lg,
      backgroundColor: palette.canvas,
    },
    row: {
      width: '100%',
      maxWidth: TEXT_MAX_WIDTH,
      alignSelf: 'center',
      flexDirection: 'row',
      alignItems: 'flex-end',
      gap: PREMIUM_SPACE.sm,
    },
    input: { flex: 1, minWidth: 0, minHeight: 48, maxHeight: 140 },
  });
