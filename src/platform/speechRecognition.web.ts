import type { SpeechRecognition } from './speechRecognition';

/** The browser's own speech recognition. TypeScript has no complete types for it. */
interface BrowserRecogniser {
  lang: string;
  interimResults: boolean;
  continuous: boolean;
  maxAlternatives: number;
  onresult: ((event: { readonly results: ArrayLike<HeardPart> }) => void) | null;
  onerror: ((event: { readonly error: string; readonly message?: string }) => void) | null;
  onend: (() => void) | null;
  start(): void;
  stop(): void;
  abort(): void;
}

interface HeardPart extends ArrayLike<{ readonly transcript: string; readonly confidence?: number }> {
  readonly isFinal: boolean;
}

declare global {
  interface Window {
    readonly SpeechRecognition?: new () => BrowserRecogniser;
    readonly webkitSpeechRecognition?: new () => BrowserRecogniser;
  }
}

const Recogniser =
  typeof window === 'undefined' ? undefined : (window.SpeechRecognition ?? window.webkitSpeechRecognition);

export const speechRecognition: SpeechRecognition = {
  place: 'browser',
  isThere: () => Recogniser !== undefined,
  // The browser itself asks for permission when it starts listening.
  askPermission: async () => true,
  start({ language, onWords, onError, onEnd }) {
    if (!Recogniser) throw new Error('This browser has no speech recognition.');
    const recogniser = new Recogniser();
    recogniser.lang = language;
    recogniser.interimResults = true;
    recogniser.continuous = false;
    recogniser.maxAlternatives = 1;
    recogniser.onresult = ({ results }) => {
      // While the user is speaking, the sentence arrives in parts.
      const parts = Array.from(results);
      onWords(
        parts.map((part) => part[0]?.transcript ?? '').join(''),
        // Chrome on Android marks every guess as final, but gives it a confidence of 0.
        parts.every((part) => part.isFinal && part[0]?.confidence !== 0),
      );
    };
    recogniser.onerror = ({ error, message = '' }) => onError(error, message);
    recogniser.onend = onEnd;
    recogniser.start();
    return { stop: () => recogniser.stop(), abort: () => recogniser.abort() };
  },
};
