import type { Voice } from 'expo-speech';

import { findVoiceForLanguage } from './findVoiceForLanguage';

export interface SpeechOptions {
  /** Such as "sw-TZ". If there is no voice for this language, the device's default voice reads. */
  readonly language: string;
  readonly rate: number;
}

/** `speak` and `stop` may fail. */
export interface TextToSpeech {
  hasVoice(): boolean;
  /** Browsers load their voices some time after the page has opened. */
  onVoices(listener: () => void): () => void;
  /** Stops the current text and reads this one. Resolves when the text has ended or was stopped. */
  speak(text: string, options: SpeechOptions): Promise<void>;
  stop(): Promise<void>;
}

// Loaded with the first text, because most users never have anything read aloud.
const load = () => import('expo-speech');
let voices: readonly Voice[] = [];

export const textToSpeech: TextToSpeech = {
  hasVoice: () => true,
  onVoices: () => () => {},
  async speak(text, { language, rate }) {
    const speech = await load();
    await speech.stop();
    // Android ignores the country in a language code, so we give it the name of a voice.
    if (voices.length === 0) voices = await speech.getAvailableVoicesAsync().catch(() => []);
    const voice = findVoiceForLanguage(language, voices);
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
