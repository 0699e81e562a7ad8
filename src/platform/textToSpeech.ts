import type { Voice } from 'expo-speech';

import { voiceFor } from './speechVoice';

export interface SpokenText {
  /** Such as "sw-TZ". Without a voice for it, the device's own reads. */
  readonly language: string;
  readonly rate: number;
}

/** Reads texts aloud. Speaking and stopping may fail. */
export interface TextToSpeech {
  hasVoice(): boolean;
  /** A browser finds its voices a while after the page was opened. */
  onVoices(listener: () => void): () => void;
  /** Ends whatever is being spoken, and speaks this to its end, or until it is stopped. */
  speak(text: string, options: SpokenText): Promise<void>;
  stop(): Promise<void>;
}

// Most people never let anything be read: the voice comes with the first text.
const load = () => import('expo-speech');
let voices: readonly Voice[] = [];

export const textToSpeech: TextToSpeech = {
  hasVoice: () => true,
  onVoices: () => () => {},
  async speak(text, { language, rate }) {
    const speech = await load();
    await speech.stop();
    // Android understands no country in a language, but knows its voices by name.
    if (voices.length === 0) voices = await speech.getAvailableVoicesAsync().catch(() => []);
    const voice = voiceFor(language, voices);
    await new Promise<void>((resolve, reject) => {
      speech.speak(text, {
        rate,
        pitch: 1,
        ...(voice && { language: voice.language, voice: voice.identifier }),
        onDone: () => resolve(),
        onStopped: () => resolve(),
        onError: reject,
      });
    });
  },
  stop: async () => (await load()).stop(),
};
