/*
 * Renders up to two icon switches, each only where the device supports its direction of speech.
 * Both read the shared voice state and write back through the voice object, so they keep no state
 * themselves. They aren't independent: turning hands-free on can also turn on spoken replies and
 * start listening through the parent.
 */
import { Pressable, StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { Icon, type IconName } from '@/ui/icons/Icon';

import type { AssistantVoice } from './assistantVoice';
import { isListening, useVoiceState } from './voiceState';

interface VoiceSwitchesProps {
  readonly voice: AssistantVoice | null;
  readonly isBusy: boolean;
  onListen(): void;
}

/** Switches for hands-free mode and for reading replies aloud. */
export function VoiceSwitches({ voice, isBusy, onListen }: VoiceSwitchesProps) {
  const state = useVoiceState(voice);
  const { support, handsFree, autoSpeak, phase } = state;
  // Stands behind the hook, since React needs the same hooks to run on each render, with or
  // without a voice.
  if (!voice) return null;

  // Turning it off changes that one setting only: spoken replies stay on, and listening that has
  // begun isn't stopped here. The `?.` is needed because the null check above doesn't narrow voice
  // inside a function declaration.
  function switchHandsFree(isOn: boolean): void {
    voice?.setHandsFree(isOn);
    if (!isOn) return;
    if (!autoSpeak) voice?.setAutoSpeakEnabled(true);
    // Listening starts at once, so no second press is needed, but not while the assistant is busy
    // or the microphone is already open.
    if (!isBusy && !isListening(state)) onListen();
  }

  // Speech may be under way with autoSpeak off, and the switch still shows as on then. A press
  // during speech only interrupts it and leaves the setting alone; a press at any other time flips
  // the setting.
  const isSpeaking = phase === 'speaking';
  return (
    <>
      {support.speechInput && (
        <IconSwitch
          icon={handsFree ? 'headset' : 'headset-outline'}
          label={handsFree ? 'Turn off hands-free voice' : 'Turn on hands-free voice'}
          isOn={handsFree}
          onPress={() => switchHandsFree(!handsFree)}
        />
      )}
      {support.speechOutput && (
        <IconSwitch
          icon={autoSpeak || isSpeaking ? 'volume-high' : 'volume-mute-outline'}
          label={autoSpeak || isSpeaking ? 'Mute spoken replies' : 'Enable spoken replies'}
          isOn={autoSpeak || isSpeaking}
          onPress={() => (isSpeaking ? voice.interruptSpeaking() : voice.setAutoSpeakEnabled(!autoSpeak))}
        />
      )}
    </>
  );
}

interface IconSwitchProps {
  readonly icon: IconName;
  readonly label: string;
  readonly isOn: boolean;
  onPress(): void;
}

/**
 * Later styles override earlier ones, so the pressed opacity applies to a switch that is on as
 * well.
 */
function IconSwitch({ icon, label, isOn, onPress }: IconSwitchProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...selectedAriaProps(isOn)}
      onPress={onPress}
      style={({ pressed }) => [styles.button, isOn && styles.on, pressed && styles.pressed]}
    >
      <Icon name={icon} size={20} color={accentTextColour(palette)} />
    </Pressable>
  );
}

/**
 * The transparent border takes up its width in the off state too, so a coloured one can replace it
 * without moving the icon.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: {
      width: 44,
      height: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: PREMIUM_RADIUS.control,
    },
    on: selectedStyle(palette),
    pressed: { opacity: 0.7 },
  });
