import { createStore, type StoreApi } from 'zustand/vanilla';

import { foregroundState, onForegroundChange } from '@/platform/appState';
import { speechRecognition } from '@/platform/speechRecognition';
import { textToSpeech } from '@/platform/textToSpeech';
import { createMicrophone } from './microphone';
import { speakAssistantText, stopSpeakingAsync } from './readAloud';
import { assistantSpeechRecognitionLang, ensureSpeechRecognitionPermissions } from './speechCapture';
import type { SpeechStyle } from './speechStyle';
import { normalizeVoiceTranscript } from './transcript';
import { keepChoice, restoreChoices } from './voiceChoices';
import { isListening, mayBeRead, type VoiceState, type VoiceSupport } from './voiceState';
import { hindranceTexts, READS_ALOUD } from './voiceTexts';
import type { VoiceVocabulary } from './voiceVocabulary';

export interface HeardText {
  readonly text: string;
  /** Hands-free had opened the microphone: what it heard may not have been meant for it. */
  readonly isByItself: boolean;
}

/** What helps to understand the user; asked at each start. */
export interface SpeechHints {
  readonly phrases: readonly string[];
  readonly vocabulary: VoiceVocabulary;
  readonly style: Pick<SpeechStyle, 'languageMix' | 'sampleCount'>;
}

/** Listens to the user and reads replies aloud, never both at once. */
export interface VoiceSession {
  readonly store: StoreApi<VoiceState>;
  startListening(onFinalText: (heard: HeardText) => void): void;
  /** What was heard so far is sent. */
  stopListening(): void;
  cancelListening(): void;
  setHandsFree(isOn: boolean): void;
  setAutoSpeakEnabled(isOn: boolean): void;
  /** A message is being answered: until its reply is there, nobody listens or reads. */
  expectReply(): void;
  /** Reads the reply, if replies are read; `force` reads this one anyway. Ends with the reading. */
  speakReply(text: string, options?: { readonly force?: boolean }): Promise<void>;
  /** Reads an earlier reply again. */
  readAgain(text: string): Promise<void>;
  interruptSpeaking(): void;
  /** The reply to what was heard is on the screen, and isn't read. */
  markReplyReady(): void;
  /** A microphone that nobody sees stays closed, and nothing is read that nobody can stop. */
  setOnView(isOnView: boolean): void;
  close(): void;
}

const SILENCE_MS = 1600;
const MOST_RETRIES = 2;
const RETRY_MS = 250;
const LISTEN_AGAIN_MS = 350;

const EVIDENCE = /\[\[evidence:[^\]]+\]\]/g;

export function getVoiceSupport(): VoiceSupport {
  const speechOutput = textToSpeech.hasVoice();
  if (speechRecognition.isThere()) return { speechInput: true, speechOutput };
  const { noRecogniser } = hindranceTexts[speechRecognition.place];
  return { speechInput: false, speechOutput, hint: speechOutput ? `${noRecogniser} ${READS_ALOUD}` : noRecogniser };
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
  const microphone = createMicrophone();
  let readings = 0;
  let retries = 0;
  let later: ReturnType<typeof setTimeout> | undefined;
  let awaitsReply = false;
  let isAlive = true;
  let isOnView = false;
  let onFinalText: ((heard: HeardText) => void) | null = null;

  function rest(...phases: readonly VoiceState['phase'][]): void {
    if (phases.includes(getState().phase)) setState({ phase: 'idle' });
  }

  function endCapture(): void {
    clearTimeout(later);
    microphone.close();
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
    // What was being read opens no microphone when it ends.
    readings += 1;
    await stopSpeakingAsync();
    endCapture();
    if (!isAlive || !isOnView || awaitsReply) return;

    const { phrases, vocabulary, style } = hints();
    setState({ phase: 'listening' });
    microphone.open(
      {
        onInterim: (interimTranscript) => setState({ interimTranscript, phase: 'hearing' }),
        onFinal: (heard) => takeHeard(heard, vocabulary, isByItself),
        onNoSpeech: listenOn,
        onError(message) {
          setState({ interimTranscript: '' });
          fail(message);
        },
        onEnd: () => rest('listening', 'hearing'),
      },
      {
        contextualPhrases: phrases,
        recognitionLang: assistantSpeechRecognitionLang(style),
        silenceMs: SILENCE_MS,
      },
    );
  }

  function takeHeard(heard: string, { plates, names }: VoiceVocabulary, isByItself: boolean): void {
    const text = normalizeVoiceTranscript(heard, { knownPlates: plates, knownNames: names });
    setState({ interimTranscript: '', phase: text ? 'thinking' : 'idle' });
    if (!text) return;
    retries = 0;
    awaitsReply = true;
    onFinalText?.({ text, isByItself });
  }

  /** Nobody spoke. With hands-free, it stays the same open microphone to the user. */
  function listenOn(): void {
    const goesOn = getState().handsFree && retries < MOST_RETRIES;
    retries = goesOn ? retries + 1 : 0;
    if (goesOn) listenLater(RETRY_MS);
    else rest('listening', 'hearing');
  }

  /** Only with hands-free. A tap in between comes first. */
  function listenLater(ms: number): void {
    if (!getState().handsFree || !onFinalText) return;
    clearTimeout(later);
    later = setTimeout(() => {
      const isSeen = isAlive && isOnView && foregroundState() === 'active';
      if (isSeen && getState().handsFree && !awaitsReply && !microphone.isOpen()) void listen(true);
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

  restoreChoices(store);
  const stopFollowing = [
    textToSpeech.onVoices(() => setState({ support: getVoiceSupport() })),
    onForegroundChange((state) => {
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
      if (microphone.isOpen()) return microphone.stop();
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
      keepChoice('handsFree', handsFree);
      if (!handsFree && isListening(getState())) session.cancelListening();
    },
    setAutoSpeakEnabled(autoSpeak) {
      if (!autoSpeak) session.interruptSpeaking();
      setState({ autoSpeak });
      keepChoice('autoSpeak', autoSpeak);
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
      const isWanted = (force || getState().autoSpeak) && isOnView && foregroundState() === 'active';
      if (!isWanted || !mayBeRead(text, getState())) return replyIsThere();
      awaitsReply = false;
      await read(text);
    },
    readAgain: read,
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
