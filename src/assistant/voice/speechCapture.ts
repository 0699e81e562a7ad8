import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { type SpeechRecognitionSession, speechRecognition } from '@/platform/speechRecognition';

import type { SpeechStyle } from './speechStyle';
import { speechInputErrorTexts } from './voiceTexts';

interface CaptureCallbacks {
  onInterim(text: string): void;
  /** Called at most once. */
  onFinal(text: string): void;
  onNoSpeech(): void;
  onError(message: string): void;
  /** Called when the microphone is free again. */
  onEnd(): void;
}

interface CaptureOptions {
  readonly contextualPhrases: readonly string[];
  readonly recognitionLang: RecognitionLanguage;
  /** A pause of this length ends the message. */
  readonly silenceMs: number;
}

/** A recording that has started. */
export interface SpeechCapture {
  /** Ends the recording and sends what was heard so far. */
  stop(): void;
  /** Ends the recording. No callback is called after this. */
  abort(): void;
}

export type RecognitionLanguage = 'sw-TZ' | 'en-GB';

/** Longest wait for the end of the last recording, because some speech recognisers never report it. */
const LONGEST_END_MS = 1000;
/** Longest wait after a stop, because the speech recogniser may still be loading the last words. */
const LONGEST_STOP_MS = 5000;
/** These codes only mean that nobody spoke. */
const SILENT_ERRORS = ['aborted', 'no-speech', 'speech-timeout'];
const texts = speechInputErrorTexts[speechRecognition.place];
const ERRORS: Readonly<Record<string, string>> = {
  'not-allowed': texts.noPermission,
  'service-not-allowed': texts.notAllowed,
  'audio-capture': texts.noMicrophone,
  'language-not-supported':
    'Speech recognition on this device supports neither Swahili nor English. Type your message.',
  network: 'Voice needs internet — check the connection and tap the mic again.',
  busy: 'Mic is busy — wait a second and tap again.',
};

/** Stays false until the app is restarted, because the device won't learn Swahili meanwhile. */
let knowsSwahili = true;
/** Only one recording can run, so a new one waits for the end of the last one. */
let lastEnd: Promise<void> = Promise.resolve();

/** Swahili, unless the user has spoken English at least a few times. */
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

/** Records until the user pauses, and passes on the words. */
export function createSpeechRecognitionSession(callbacks: CaptureCallbacks, options: CaptureOptions): SpeechCapture {
  let recognition: SpeechRecognitionSession | undefined;
  let silence: ReturnType<typeof setTimeout> | undefined;
  let heard = '';
  let isOver = false;
  let isDelivered = false;
  let hasFailed = false;

  function quit(): void {
    try {
      recognition?.abort();
    } catch {
      // The recording had already ended.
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
      // The recording had already ended.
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
