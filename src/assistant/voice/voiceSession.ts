import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { foregroundState, onForegroundChange } from '@/platform/appState';
import { speechRecognition } from '@/platform/speechRecognition';
import { textToSpeech } from '@/platform/textToSpeech';
import { createListening, type HeardText, type SpeechHints } from './listening';
import { speakAssistantText, stopSpeakingAsync } from './readAloud';
import { keepChoice, restoreChoices } from './voiceChoices';
import { isListening, mayBeRead, restFrom, type VoiceState, type VoiceSupport } from './voiceState';
import { hindranceTexts, READS_ALOUD } from './voiceTexts';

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
  const readings = createLatestGate();
  let awaitsReply = false;
  let isOnView = false;
  let onFinalText: ((heard: HeardText) => void) | null = null;

  const isSeen = () => isOnView && foregroundState() === 'active';
  const listening = createListening(store, hints, {
    async makeQuiet() {
      // What was being read opens no microphone when it ends.
      readings.close();
      await stopSpeakingAsync();
      return isOnView && !awaitsReply;
    },
    isWaiting: () => isSeen() && !awaitsReply,
    take(heard) {
      awaitsReply = true;
      onFinalText?.(heard);
    },
  });

  /** Only after the user has once opened the microphone. */
  function listenAgain(): void {
    if (onFinalText) listening.listenLater(LISTEN_AGAIN_MS);
  }

  function replyIsThere(): void {
    awaitsReply = false;
    restFrom(store, 'thinking');
    listenAgain();
  }

  async function read(text: string): Promise<void> {
    listening.close();
    const pass = readings.enter();
    setState({ phase: 'speaking' });
    await speakAssistantText(text.replace(EVIDENCE, ' '));
    if (!pass.current) return;
    restFrom(store, 'speaking');
    listenAgain();
  }

  function beQuiet(): void {
    readings.close();
    listening.close();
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
      awaitsReply = false;
      listening.start();
    },
    stopListening: listening.stop,
    cancelListening: listening.cancel,
    setHandsFree(handsFree) {
      setState({ handsFree });
      keepChoice('handsFree', handsFree);
      if (!handsFree && isListening(getState())) listening.cancel();
    },
    setAutoSpeakEnabled(autoSpeak) {
      if (!autoSpeak) session.interruptSpeaking();
      setState({ autoSpeak });
      keepChoice('autoSpeak', autoSpeak);
    },
    expectReply() {
      readings.close();
      listening.close();
      if (getState().phase === 'speaking') void stopSpeakingAsync();
      restFrom(store, 'listening', 'hearing', 'speaking');
      setState({ voiceError: null });
      awaitsReply = true;
    },
    async speakReply(text, { force = false } = {}) {
      const isWanted = (force || getState().autoSpeak) && isSeen();
      if (!isWanted || !mayBeRead(text, getState())) return replyIsThere();
      awaitsReply = false;
      await read(text);
    },
    readAgain: read,
    interruptSpeaking() {
      void stopSpeakingAsync();
      restFrom(store, 'speaking');
    },
    markReplyReady() {
      if (awaitsReply) replyIsThere();
    },
    setOnView(isNow) {
      isOnView = isNow;
      if (!isNow) beQuiet();
    },
    close() {
      session.setOnView(false);
      for (const stop of stopFollowing) stop();
    },
  };
  return session;
}
