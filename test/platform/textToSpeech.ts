import type { TextToSpeech } from '../../src/platform/textToSpeech';

/** What was read aloud, with its language. Each text ends at once. */
export const spoken: string[] = [];

export const textToSpeech: TextToSpeech = {
  hasVoice: () => true,
  onVoices: () => () => {},
  speak: async (text, { language }) => {
    spoken.push(`${language}: ${text}`);
  },
  stop: async () => {},
};
