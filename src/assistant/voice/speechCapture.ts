import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { type Recognition, speechRecognition } from '@/platform/speechRecognition';

import type { SpeechStyle } from './speechStyle';
import { hindranceTexts } from './voiceTexts';

interface CaptureCallbacks {
  onInterim(text: string): void;
  /** Comes once at most. */
  onFinal(text: string): void;
  onNoSpeech(): void;
  onError(message: string): void;
  /** The microphone is free again. */
  onEnd(): void;
}

interface CaptureOptions {
  readonly contextualPhrases: readonly string[];
  readonly recognitionLang: RecognitionLanguage;
  /** After a pause of this length somebody has finished. */
  readonly silenceMs: number;
}

/** One time of listening. */
export interface SpeechCapture {
  /** What was heard so far is all. */
  stop(): void;
  /** Nothing is reported any more. */
  abort(): void;
}

export type RecognitionLanguage = 'sw-TZ' | 'en-GB';

/** A recogniser may forget to tell that it has ended. */
const LONGEST_END_MS = 1000;
/** Told to stop, it may still ask its service for the last words. */
const LONGEST_STOP_MS = 5000;
/** Nobody spoke: no failure. */
const SILENT_ERRORS = ['aborted', 'no-speech', 'speech-timeout'];
const texts = hindranceTexts[speechRecognition.place];
const ERRORS: Readonly<Record<string, string>> = {
  'not-allowed': texts.noPermission,
  'service-not-allowed': texts.notAllowed,
  'audio-capture': texts.noMicrophone,
  'language-not-supported': 'Speech recognition knows neither Swahili nor English here. Type your message.',
  network: 'Voice needs internet — check the connection and tap the mic again.',
  busy: 'Mic is busy — wait a second and tap again.',
};

/** Until the app is closed: a recogniser learns no language meanwhile. */
let knowsSwahili = true;
/** Only one recogniser runs: the next one waits for the end of the last. */
let lastEnd: Promise<void> = Promise.resolve();

/** Swahili, until somebody has shown to speak English. */
export function assistantSpeechRecognitionLang({
  languageMix,
  sampleCount,
}: Pick<SpeechStyle, 'languageMix' | 'sampleCount'>): RecognitionLanguage {
  return languageMix === 'en' && sampleCount >= 3 ? 'en-GB' : 'sw-TZ';
}

export async function ensureSpeechRecognitionPermissions(): Promise<{ granted: boolean; message: string }> {
  try {
    return { granted: await speechRecognition.askPermission(), message: texts.noPermission };
  } catch {
    return { granted: false, message: texts.noRecogniser };
  }
}

/** Listens until somebody pauses, and tells what was said. */
export function createSpeechRecognitionSession(callbacks: CaptureCallbacks, options: CaptureOptions): SpeechCapture {
  let recognition: Recognition | undefined;
  let silence: ReturnType<typeof setTimeout> | undefined;
  let heard = '';
  let isOver = false;
  let isDelivered = false;
  let hasFailed = false;

  function quit(): void {
    try {
      recognition?.abort();
    } catch {
      // It has ended by itself.
    }
  }

  function finish(): void {
    clearTimeout(silence);
    silence = setTimeout(() => {
      end();
      quit();
    }, LONGEST_STOP_MS);
    try {
      if (recognition) recognition.stop();
      else end();
    } catch {
      // It has ended by itself.
    }
  }

  function deliver(): void {
    clearTimeout(silence);
    isDelivered = true;
    callbacks.onFinal(heard);
  }

  function hear(words: string, isFinal: boolean): void {
    if (isOver || isDelivered || !words.trim()) return;
    heard = words.trim();
    callbacks.onInterim(heard);
    clearTimeout(silence);
    if (isFinal) deliver();
    else silence = setTimeout(finish, options.silenceMs);
  }

  function end(): void {
    clearTimeout(silence);
    if (isOver) return;
    if (!isDelivered && heard) deliver();
    else if (!isDelivered && !hasFailed) callbacks.onNoSpeech();
    isOver = true;
    callbacks.onEnd();
  }

  function fail(message: string): void {
    clearTimeout(silence);
    hasFailed = true;
    callbacks.onError(message);
  }

  async function listen(language: RecognitionLanguage): Promise<void> {
    await waitWithBudget(lastEnd, LONGEST_END_MS);
    if (isOver) return;
    let isUnknownLanguage = false;
    let tellEnd = () => {};
    lastEnd = new Promise((resolve) => {
      tellEnd = resolve;
    });
    try {
      recognition = speechRecognition.start({
        language,
        phrases: options.contextualPhrases,
        silenceMs: options.silenceMs,
        onWords: hear,
        onError(code, message) {
          if (isOver || SILENT_ERRORS.includes(code)) return;
          isUnknownLanguage = code === 'language-not-supported' && language === 'sw-TZ';
          if (isUnknownLanguage) knowsSwahili = false;
          else fail(ERRORS[code] ?? (message || code || 'Voice error'));
        },
        onEnd() {
          tellEnd();
          if (isUnknownLanguage && !isOver) void listen('en-GB');
          else end();
        },
      });
    } catch {
      tellEnd();
      fail('Could not start the microphone. Type your message, or tap the mic again.');
      end();
    }
  }

  void listen(knowsSwahili ? options.recognitionLang : 'en-GB');

  return {
    stop: finish,
    abort() {
      clearTimeout(silence);
      isOver = true;
      quit();
    },
  };
}
