import { requireOptionalNativeModule } from 'expo';
import type { ExpoSpeechRecognitionModule } from 'expo-speech-recognition';

import { deviceInfo } from './deviceInfo';

export interface Listening {
  /** Such as "sw-TZ". */
  readonly language: string;
  /** Words that are likely to be said. */
  readonly phrases: readonly string[];
  /** A pause of this length ends what is said. */
  readonly silenceMs: number;
  /** All that was heard so far, or the whole of it at last. */
  onWords(words: string, isFinal: boolean): void;
  onError(code: string, message: string): void;
  /** Comes after everything else, also after an error. */
  onEnd(): void;
}

export interface Recognition {
  /** What was heard still comes. */
  stop(): void;
  /** Only the end still comes. */
  abort(): void;
}

/** Turns speech into words. One at a time: the next may start when the last one has ended. */
export interface SpeechRecognition {
  /** Where people allow the microphone, and look after it. */
  readonly place: 'phone' | 'browser';
  isThere(): boolean;
  /** Asks for the microphone, where that is done before listening. */
  askPermission(): Promise<boolean>;
  /** Fails where the microphone can't be opened. */
  start(listening: Listening): Recognition;
}

/** An older build of the app lacks it. */
const service = requireOptionalNativeModule<typeof ExpoSpeechRecognitionModule>('ExpoSpeechRecognition');
let followed: readonly { remove(): void }[] = [];

function unfollow(): void {
  for (const subscription of followed) subscription.remove();
  followed = [];
}

export const speechRecognition: SpeechRecognition = {
  place: 'phone',
  // An iPhone in a language that its recogniser doesn't know would deny having one.
  isThere: () => service !== null && (deviceInfo().os === 'ios' || service.isRecognitionAvailable()),
  askPermission: async () => (await service?.requestPermissionsAsync())?.granted === true,
  start({ language, phrases, silenceMs, onWords, onError, onEnd }) {
    if (!service) throw new Error('This phone has no speech recognition.');
    unfollow();
    followed = [
      service.addListener('result', ({ results, isFinal }) => onWords(results[0]?.transcript ?? '', isFinal)),
      service.addListener('error', ({ error, message }) => onError(error, message)),
      service.addListener('end', () => {
        unfollow();
        onEnd();
      }),
    ];
    service.start({
      lang: language,
      interimResults: true,
      continuous: false,
      maxAlternatives: 1,
      addsPunctuation: false,
      contextualStrings: [...phrases],
      androidIntentOptions: {
        EXTRA_LANGUAGE_MODEL: 'free_form',
        EXTRA_SPEECH_INPUT_COMPLETE_SILENCE_LENGTH_MILLIS: silenceMs,
        EXTRA_SPEECH_INPUT_POSSIBLY_COMPLETE_SILENCE_LENGTH_MILLIS: silenceMs,
      },
    });
    return { stop: () => service.stop(), abort: () => service.abort() };
  },
};
