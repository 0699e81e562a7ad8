import type { TextToSpeech } from '../../src/platform/textToSpeech';

/** All texts read aloud, each with its language. Speaking takes no time. */
export const spoken: string[] = [];

export const textToSpeech: TextToSpeech = {
  hasVoice: () => true,
  onVoices: () => () => {},
  speak: async (text, { language }) => {
    spoken.push(`${language}: ${text}`);
  },
  stop: async () => {},
};
