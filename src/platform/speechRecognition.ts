import { requireOptionalNativeModule } from 'expo';
import type { ExpoSpeechRecognitionModule } from 'expo-speech-recognition';

import { getDeviceInfo } from './deviceInfo';

export interface SpeechRecognitionOptions {
  /** A language code such as "sw-TZ". */
  readonly language: string;
  /** Words that the user is likely to say. */
  readonly phrases: readonly string[];
  /** A pause of this length ends the recording. */
  readonly silenceMs: number;
  /** Called with all words so far. The last call has `isFinal`. */
  onWords(words: string, isFinal: boolean): void;
  onError(code: string, message: string): void;
  /** Called last, even after an error. */
  onEnd(): void;
}

export interface SpeechRecognitionSession {
  /** `onWords` still gets what was heard. */
  stop(): void;
  /** Drops what was heard. Only `onEnd` is still called. */
  abort(): void;
}

/** Turns speech into words. Start the next recording only after `onEnd`. */
export interface SpeechRecognition {
  /** Where the user can allow the microphone. */
  readonly place: 'phone' | 'browser';
  isThere(): boolean;
  /** Asks for the microphone, if this has to happen before listening. */
  askPermission(): Promise<boolean>;
  start(listening: SpeechRecognitionOptions): SpeechRecognitionSession;
}

/** Null in older builds of the app. */
const service = requireOptionalNativeModule<typeof ExpoSpeechRecognitionModule>('ExpoSpeechRecognition');
let followed: readonly { remove(): void }[] = [];

function unfollow(): void {
  for (const subscription of followed) subscription.remove();
  followed = [];
}

export const speechRecognition: SpeechRecognition = {
  place: 'phone',
  // iPhones set to an unsupported language would say that they have no speech recognition at all.
  isThere: () => service !== null && (getDeviceInfo().os === 'ios' || service.isRecognitionAvailable()),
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
