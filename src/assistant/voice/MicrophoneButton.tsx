/*
 * Renders one button whose look and action both follow from the voice state: closed, a press asks
 * the parent to listen; open, it stops the listening.
 */
import { ToolButton } from '../uploads/ToolButton';
import type { AssistantVoice } from './assistantVoice';
import { isListening, useVoiceState } from './voiceState';

interface MicrophoneButtonProps {
  readonly voice: AssistantVoice | null;
  readonly isBusy: boolean;
  /**
   * Called only while the microphone isn't open. Starting it is left to the parent, whereas
   * stopping goes straight to voice.
   */
  onListen(): void;
}

/** Opens the microphone. A second press sends what was heard. */
export function MicrophoneButton({ voice, isBusy, onListen }: MicrophoneButtonProps) {
  const state = useVoiceState(voice);
  const isOpen = isListening(state);
  return (
    <ToolButton
      icon={isOpen ? 'mic' : 'mic-outline'}
      title="Ongea kwa sauti"
      subtitle="Gusa Sema"
      label="Ongea kwa sauti"
      tip="Sema amri · sauti badala ya kuandika"
      selected={isOpen}
      disabled={isBusy || !state.support.speechInput}
      onPress={isOpen ? () => voice?.stopListening() : onListen}
    />
  );
}
