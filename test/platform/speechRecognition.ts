import type { SpeechRecognition, SpeechRecognitionOptions } from '../../src/platform/speechRecognition';

/** The speech recognition. `listening` is null while the microphone is off. */
export const speechInput: { listening: SpeechRecognitionOptions | null; place: SpeechRecognition['place'] } = {
  listening: null,
  place: 'phone',
};

/** Says these words, then stops. */
export function say(words: string): void {
  speechInput.listening?.onWords(words, true);
  end();
}

/** Stops speaking. Without `say`, the app has heard nothing. */
export function end(): void {
  const { listening } = speechInput;
  speechInput.listening = null;
  listening?.onEnd();
}

export const speechRecognition: SpeechRecognition = {
  get place() {
    return speechInput.place;
  },
  isThere: () => true,
  askPermission: async () => true,
  start(listening) {
    speechInput.listening = listening;
    return { stop: end, abort: end };
  },
};
