import type { Listening, SpeechRecognition } from '../../src/platform/speechRecognition';

/** The recogniser while it listens; null while the microphone is closed. Tests say what it hears. */
export const ear: { listening: Listening | null; place: SpeechRecognition['place'] } = {
  listening: null,
  place: 'phone',
};

/** Somebody says this, and nothing more. */
export function say(words: string): void {
  ear.listening?.onWords(words, true);
  end();
}

/** Without words it was silent. */
export function end(): void {
  const { listening } = ear;
  ear.listening = null;
  listening?.onEnd();
}

export const speechRecognition: SpeechRecognition = {
  get place() {
    return ear.place;
  },
  isThere: () => true,
  askPermission: async () => true,
  start(listening) {
    ear.listening = listening;
    return { stop: end, abort: end };
  },
};
