import type { SpeechRecognition } from './speechRecognition';

/** As browsers have it; their own types don't know it everywhere. */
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
  // The browser itself asks when it begins to listen.
  askPermission: async () => true,
  start({ language, onWords, onError, onEnd }) {
    if (!Recogniser) throw new Error('This browser has no speech recognition.');
    const recogniser = new Recogniser();
    recogniser.lang = language;
    recogniser.interimResults = true;
    recogniser.continuous = false;
    recogniser.maxAlternatives = 1;
    recogniser.onresult = ({ results }) => {
      // While somebody speaks, the sentence comes in parts.
      const parts = Array.from(results);
      onWords(
        parts.map((part) => part[0]?.transcript ?? '').join(''),
        // Chrome on Android calls each guess final, and has no confidence in it.
        parts.every((part) => part.isFinal && part[0]?.confidence !== 0),
      );
    };
    recogniser.onerror = ({ error, message = '' }) => onError(error, message);
    recogniser.onend = onEnd;
    recogniser.start();
    return { stop: () => recogniser.stop(), abort: () => recogniser.abort() };
  },
};
