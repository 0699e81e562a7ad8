/*
 * Turns the current voice state into a strip that shows an error, a live status, or nothing at
 * all. The state comes from a hook on the voice object and the buttons call methods of that same
 * object, so the banner holds no state of its own. The phase decides both the text and which
 * buttons stand beside it.
 */
import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { AssistantVoice } from './assistantVoice';
import { isListening, useVoiceState, type VoiceState } from './voiceState';

/** Shows whether the assistant is listening or speaking, or why the microphone doesn't work. */
export function ListeningBanner({ voice }: { readonly voice: AssistantVoice | null }) {
  const styles = useStyles(buildStyles);
  const state = useVoiceState(voice);
  // Has to come before the idle check below, which would otherwise hide the error. In any other
  // phase the live status takes its place, even if an error is still set.
  if (state.voiceError && state.phase === 'idle') {
    return (
      <View role="alert" style={styles.banner}>
        <Text style={[styles.text, styles.error]}>{state.voiceError}</Text>
      </View>
    );
  }
  // From here on voice can't be null. Its methods are handed to the buttons detached from it, so
  // they must not rely on `this`.
  if (!voice || state.phase === 'idle') return null;
  return (
    <View style={styles.banner}>
      <View aria-hidden style={[styles.dot, isListening(state) && styles.listening]} />
      <Text role="status" numberOfLines={3} style={styles.text}>
        {bannerText(state)}
      </Text>
      {isListening(state) && (
        <>
          <ActionButton tone="quiet" label="Acha" onPress={voice.cancelListening} />
          <ActionButton label="Tuma" onPress={voice.stopListening} />
        </>
      )}
      {state.phase === 'speaking' && <ActionButton tone="plain" label="Nyamaza" onPress={voice.interruptSpeaking} />}
    </View>
  );
}

function bannerText({ phase, interimTranscript, handsFree }: VoiceState): string {
  switch (phase) {
    case 'listening':
      return `Nasikiliza — sema sasa${handsFree ? ' · hands-free' : ''}`;
    case 'hearing':
      // An empty transcript is falsy, so the placeholder stands until there are words to show.
      return interimTranscript || 'Nakusikia…';
    case 'speaking':
      return 'Naongea — gusa mic kukatiza';
    // Takes every phase without a case of its own. Idle never gets here, because the banner has
    // returned by then.
    default:
      return 'Nafikiria…';
  }
}

/**
 * The text takes all the width that the dot and the buttons leave, and the height is only a
 * minimum, so a transcript of up to three lines can make the strip taller.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    banner: {
      width: '100%',
      maxWidth: TEXT_MAX_WIDTH,
      minHeight: 56,
      alignSelf: 'center',
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingVertical: PREMIUM_SPACE.xs,
      paddingLeft: PREMIUM_SPACE.md,
      paddingRight: PREMIUM_SPACE.xs,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    dot: { width: 10, height: 10, borderRadius: PREMIUM_RADIUS.pill, backgroundColor: palette.muted },
    listening: { backgroundColor: accentTextColour(palette) },
    error: { color: palette.danger },
    text: { flex: 1, fontSize: PREMIUM_TYPE.body, color: palette.ink },
  });
