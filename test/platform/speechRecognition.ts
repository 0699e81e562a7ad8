import type { Listening, SpeechRecognition } from '../../src/platform/speechRecognition';

/** The speech recognition. `listening` is null while the microphone is off. */
export const ear: { listening: Listening | null; place: SpeechRecognition['place'] } = {
  listening: null,
  place: 'phone',
};

/** Says these words, then stops. */
export function say(words: string): void {
  ear.listening?.onWords(words, true);
  end();
}

/** Stops speaking. Without `say`, the app has heard nothing. */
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
