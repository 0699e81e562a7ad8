import { createStore, type StoreApi } from 'zustand/vanilla';

import { getForegroundState, watchForegroundState } from '@/platform/appState';
import { keyValueStore } from '@/platform/keyValueStore';
import { speechRecognition } from '@/platform/speechRecognition';
import { textToSpeech } from '@/platform/textToSpeech';

import { speakAssistantText, stopSpeakingAsync } from './readAloud';
import {
  assistantSpeechRecognitionLang,
  createSpeechRecognitionSession,
  ensureSpeechRecognitionPermissions,
  type SpeechCapture,
} from './speechCapture';
import type { SpeechStyle } from './speechStyle';
import { normalizeVoiceTranscript } from './transcript';
import { canReadAloud, isListening, type VoiceState, type VoiceSupport } from './voiceState';
import { READ_ALOUD_HINT, speechInputErrorTexts } from './voiceTexts';
import type { VoiceVocabulary } from './voiceVocabulary';

export interface RecognizedSpeech {
  readonly text: string;
  /** Hands-free mode had opened the microphone, so the words may not have been meant for the assistant. */
  readonly isByItself: boolean;
}

/** Helps speech recognition to understand the user. Loaded at each start of the microphone. */
export interface SpeechHints {
  readonly phrases: readonly string[];
  readonly vocabulary: VoiceVocabulary;
  readonly style: Pick<SpeechStyle, 'languageMix' | 'sampleCount'>;
}

/** Listens to the user and reads replies aloud, but never both at once. */
export interface VoiceSession {
  readonly store: StoreApi<VoiceState>;
  startListening(onFinalText: (heard: RecognizedSpeech) => void): void;
  /** Sends what was heard so far. */
  stopListening(): void;
  cancelListening(): void;
  setHandsFree(isOn: boolean): void;
  setAutoSpeakEnabled(isOn: boolean): void;
  /** Call this when a message is sent. Nothing is recorded or read aloud until its reply has arrived. */
  expectReply(): void;
  /** Reads a reply aloud if the user wants that. `force` reads it in any case. Resolves at the end of the reading. */
  speakReply(text: string, options?: { readonly force?: boolean }): Promise<void>;
  reload(text: string): Promise<void>;
  interruptSpeaking(): void;
  /** Call this when a reply is shown that won't be read aloud. */
  markReplyReady(): void;
  /** Call this when the chat appears or disappears. A hidden chat neither listens nor reads aloud. */
  setOnView(isOnView: boolean): void;
  close(): void;
}

const AUTO_SPEAK = '@qim_assistant_auto_speak';
const HANDS_FREE = '@qim_assistant_hands_free';
const READS_MONEY = '@qim_assistant_speak_finance';

const SILENCE_MS = 1600;
const MOST_RETRIES = 2;
const RETRY_MS = 250;
const LISTEN_AGAIN_MS = 350;

const EVIDENCE = /\[\[evidence:[^\]]+\]\]/g;

export function getVoiceSupport(): VoiceSupport {
  const speechOutput = textToSpeech.hasVoice();
  if (speechRecognition.isThere()) return { speechInput: true, speechOutput };
  const { noRecogniser } = speechInputErrorTexts[speechRecognition.place];
  return { speechInput: false, speechOutput, hint: speechOutput ? `${noRecogniser} ${READ_ALOUD_HINT}` : noRecogniser };
}

export function createVoiceSession(hints: () => SpeechHints): VoiceSession {
  const store = createStore<VoiceState>(() => ({
    support: getVoiceSupport(),
    phase: 'idle',
    interimTranscript: '',
    voiceError: null,
    autoSpeak: true,
    handsFree: false,
    readsMoney: false,
  }));
  const { getState, setState } = store;
  let capture: SpeechCapture | null = null;
  /** Changes whenever a recording ends, so that late callbacks of that recording are ignored. */
  let generation = 0;
  let readings = 0;
  let retries = 0;
  let later: ReturnType<typeof setTimeout> | undefined;
  let awaitsReply = false;
  let isAlive = true;
  let isOnView = false;
  let onFinalText: ((heard: RecognizedSpeech) => void) | null = null;

  function rest(...phases: readonly VoiceState['phase'][]): void {
    if (phases.includes(getState().phase)) setState({ phase: 'idle' });
  }

  function endCapture(): void {
    clearTimeout(later);
    generation += 1;
    capture?.abort();
    capture = null;
    setState({ interimTranscript: '' });
  }

  function fail(voiceError: string): void {
    setState({ voiceError });
    rest('listening', 'hearing');
  }

  async function listen(isByItself: boolean): Promise<void> {
    setState({ voiceError: null });
    const { support } = getState();
    if (!support.speechInput) return fail(support.hint ?? '');
    const permission = await ensureSpeechRecognitionPermissions();
    if (!permission.granted) return fail(permission.message);
    // Ends the current reading, so that its end doesn't open the microphone again.
    readings += 1;
    await stopSpeakingAsync();
    endCapture();
    if (!isAlive || !isOnView || awaitsReply) return;

    const mine = generation;
    const whileMine =
      <Inputs extends readonly unknown[]>(act: (...inputs: Inputs) => void) =>
      (...inputs: Inputs) => {
        if (generation === mine) act(...inputs);
      };
    const { phrases, vocabulary, style } = hints();
    setState({ phase: 'listening' });
    capture = createSpeechRecognitionSession(
      {
        onInterim: whileMine((interimTranscript: string) => setState({ interimTranscript, phase: 'hearing' })),
        onFinal: whileMine((heard: string) => {
          generation += 1;
          capture = null;
          const text = normalizeVoiceTranscript(heard, {
            knownPlates: vocabulary.plates,
            knownNames: vocabulary.names,
          });
          setState({ interimTranscript: '', phase: text ? 'thinking' : 'idle' });
          if (!text) return;
          retries = 0;
          awaitsReply = true;
          onFinalText?.({ text, isByItself });
        }),
        onNoSpeech: whileMine(() => {
          capture = null;
          if (!getState().handsFree || retries === MOST_RETRIES) {
            retries = 0;
            return rest('listening', 'hearing');
          }
          retries += 1;
          // Nobody has spoken. Restart the recording without showing that to the user.
          generation += 1;
          listenLater(RETRY_MS);
        }),
        onError: whileMine((message: string) => {
          capture = null;
          setState({ interimTranscript: '' });
          fail(message);
        }),
        onEnd: whileMine(() => {
          capture = null;
          rest('listening', 'hearing');
        }),
      },
      {
        contextualPhrases: phrases,
        recognitionLang: assistantSpeechRecognitionLang(style),
        silenceMs: SILENCE_MS,
      },
    );
  }

  /**
   * Opens the microphone again after a short wait. Only in hands-free mode, and not if the user presses a button
   * meanwhile.
   */
  function listenLater(ms: number): void {
    if (!getState().handsFree || !onFinalText) return;
    clearTimeout(later);
    later = setTimeout(() => {
      const isSeen = isAlive && isOnView && getForegroundState() === 'active';
      if (isSeen && getState().handsFree && !awaitsReply && !capture) void listen(true);
    }, ms);
  }

  function replyIsThere(): void {
    awaitsReply = false;
    rest('thinking');
    listenLater(LISTEN_AGAIN_MS);
  }

  async function read(text: string): Promise<void> {
    endCapture();
    readings += 1;
    const mine = readings;
    setState({ phase: 'speaking' });
    await speakAssistantText(text.replace(EVIDENCE, ' '));
    if (!isAlive || readings !== mine) return;
    rest('speaking');
    listenLater(LISTEN_AGAIN_MS);
  }

  function beQuiet(): void {
    readings += 1;
    endCapture();
    void stopSpeakingAsync();
    setState({ phase: 'idle' });
  }

  /** Loads a saved setting. If the user has already changed it, the change stays. */
  function restore(key: string, field: 'autoSpeak' | 'handsFree' | 'readsMoney'): void {
    const before = getState()[field];
    keyValueStore.get(key).then(
      (stored) => {
        if ((stored === '0' || stored === '1') && getState()[field] === before) setState({ [field]: stored === '1' });
      },
      () => {},
    );
  }

  function choose(key: string, isOn: boolean): void {
    keyValueStore.set(key, isOn ? '1' : '0').catch(() => {});
  }

  restore(AUTO_SPEAK, 'autoSpeak');
  restore(HANDS_FREE, 'handsFree');
  restore(READS_MONEY, 'readsMoney');
  const stopFollowing = [
    textToSpeech.onVoices(() => setState({ support: getVoiceSupport() })),
    watchForegroundState((state) => {
      if (state !== 'active') beQuiet();
    }),
  ];

  const session: VoiceSession = {
    store,
    startListening(take) {
      onFinalText = take;
      retries = 0;
      awaitsReply = false;
      void listen(false);
    },
    stopListening() {
      if (capture) return capture.stop();
      clearTimeout(later);
      rest('listening', 'hearing');
    },
    cancelListening() {
      endCapture();
      retries = 0;
      setState({ phase: 'idle' });
    },
    setHandsFree(handsFree) {
      setState({ handsFree });
      choose(HANDS_FREE, handsFree);
      if (!handsFree && isListening(getState())) session.cancelListening();
    },
    setAutoSpeakEnabled(autoSpeak) {
      if (!autoSpeak) session.interruptSpeaking();
      setState({ autoSpeak });
      choose(AUTO_SPEAK, autoSpeak);
    },
    expectReply() {
      readings += 1;
      endCapture();
      if (getState().phase === 'speaking') void stopSpeakingAsync();
      rest('listening', 'hearing', 'speaking');
      setState({ voiceError: null });
      awaitsReply = true;
    },
    async speakReply(text, { force = false } = {}) {
      const isWanted = (force || getState().autoSpeak) && isOnView && getForegroundState() === 'active';
      if (!isWanted || !canReadAloud(text, getState())) return replyIsThere();
      awaitsReply = false;
      await read(text);
    },
    reload: read,
    interruptSpeaking() {
      void stopSpeakingAsync();
      rest('speaking');
    },
    markReplyReady() {
      if (awaitsReply) replyIsThere();
    },
    setOnView(isNow) {
      isOnView = isNow;
      if (!isNow) beQuiet();
    },
    close() {
      isAlive = false;
      beQuiet();
      for (const stop of stopFollowing) stop();
    },
  };
  return session;
}
