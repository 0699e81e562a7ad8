import { useRef } from 'react';
import { ScrollView, StyleSheet, Text, View, type ViewInstance } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { DialogChoice, PendingDialog } from '@/platform/dialogs';
import { ActionButton, type ButtonTone } from '@/ui/buttons/ActionButton';

import { BACKDROP_COLOUR, floatingCardStyle, OverlayWindow } from './OverlayWindow';

type Choice = DialogChoice<unknown>;

/** If both labels are this short, two buttons are side by side. Otherwise they are stacked. */
const SHORT_LABEL = 14;

export function DialogWindow({ dialog }: { readonly dialog: PendingDialog }) {
  const styles = useStyles(buildStyles);
  const firstFocus = useRef<ViewInstance>(null);
  const { title, message, choices } = dialog;
  const cancel = choices.find((choice) => choice.tone === 'cancel');
  const sideBySide = choices.length === 2 && choices.every(({ label }) => label.length <= SHORT_LABEL);
  const enterChoice = choiceForEnter(choices);

  const answerCancel = () => cancel && dialog.answer(cancel);

  return (
    <OverlayWindow
      isDialog
      isNotice={choices.length === 1}
      aria-label={message ? `${title}. ${message}` : title}
      onShow={() => firstFocus.current?.focus()}
      onRequestClose={answerCancel}
    >
      <View style={styles.page}>
        <View
          style={styles.shade}
          aria-hidden
          onStartShouldSetResponder={() => true}
          onResponderRelease={answerCancel}
        />
        <View style={styles.card}>
          <ScrollView
            keyboardShouldPersistTaps="handled"
            style={styles.words}
            contentContainerStyle={styles.wordsContent}
          >
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
            {message ? <Text style={styles.message}>{message}</Text> : null}
          </ScrollView>
          <View style={[styles.choices, sideBySide && styles.row]}>
            {choices.map((choice, place) => (
              <ActionButton
                // biome-ignore lint/suspicious/noArrayIndexKey: two choices may have the same label, and their order never changes
                key={place}
                ref={choice === enterChoice ? firstFocus : undefined}
                label={choice.label}
                tone={buttonTone(choice, choices)}
                onPress={() => dialog.answer(choice)}
                style={sideBySide && styles.half}
              />
            ))}
          </View>
        </View>
      </View>
    </OverlayWindow>
  );
}

/** The button that Enter presses at first: never one that deletes or pays. */
function choiceForEnter(choices: readonly Choice[]): Choice | undefined {
  const named = choices.find((choice) => choice.isForEnter);
  if (named) return named;
  const isGrave = choices.some(({ tone }) => tone === 'destructive' || tone === 'pays');
  return choices.find((choice) => (choice.tone === 'cancel') === isGrave) ?? choices[0];
}

function buttonTone(choice: Choice, choices: readonly Choice[]): ButtonTone {
  if (choice.tone === 'destructive') return 'danger';
  if (choices.length === 1) return 'primary';
  if (choice.tone === 'cancel') return choices.length === 2 ? 'plain' : 'quiet';
  const shouldTryNext = choices.filter(({ tone }) => tone !== 'cancel' && tone !== 'destructive');
  return shouldTryNext.length === 1 ? 'primary' : 'plain';
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: PREMIUM_SPACE.xl },
    shade: { ...StyleSheet.absoluteFill, backgroundColor: BACKDROP_COLOUR },
    card: { ...floatingCardStyle(palette), maxWidth: 400 },
    words: { flexGrow: 0, flexShrink: 1 },
    wordsContent: { padding: PREMIUM_SPACE.xl, paddingBottom: PREMIUM_SPACE.sm, gap: PREMIUM_SPACE.sm },
    title: { fontSize: 18, lineHeight: 24, fontWeight: '800', color: palette.ink },
    message: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.muted },
    choices: { padding: PREMIUM_SPACE.xl, paddingTop: PREMIUM_SPACE.lg, gap: PREMIUM_SPACE.sm },
    row: { flexDirection: 'row', gap: PREMIUM_SPACE.md },
    half: { flex: 1 },
  });
