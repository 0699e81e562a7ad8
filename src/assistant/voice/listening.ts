import type { StoreApi } from 'zustand/vanilla';

import { createMicrophone } from './microphone';
import { assistantSpeechRecognitionLang, ensureSpeechRecognitionPermissions } from './speechCapture';
import type { SpeechStyle } from './speechStyle';
import { normalizeVoiceTranscript } from './transcript';
import { restFrom, type VoiceState } from './voiceState';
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

/** For whom the microphone listens. */
export interface Listener {
  /** Ends what is being read. False when nobody may listen afterwards. */
  makeQuiet(): Promise<boolean>;
  /** Hands-free may open the microphone at this moment. */
  isWaiting(): boolean;
  take(heard: HeardText): void;
}

const SILENCE_MS = 1600;
const MOST_RETRIES = 2;
const RETRY_MS = 250;

/** Opens the microphone: when the user presses it, and with hands-free by itself. */
export function createListening(store: StoreApi<VoiceState>, hints: () => SpeechHints, listener: Listener) {
  const { getState, setState } = store;
  const microphone = createMicrophone();
  let retries = 0;
  let later: ReturnType<typeof setTimeout> | undefined;

  const rest = () => restFrom(store, 'listening', 'hearing');

  function close(): void {
    clearTimeout(later);
    microphone.close();
    setState({ interimTranscript: '' });
  }

  function fail(voiceError: string): void {
    setState({ voiceError });
    rest();
  }

  async function listen(isByItself: boolean): Promise<void> {
    setState({ voiceError: null });
    const { support } = getState();
    if (!support.speechInput) return fail(support.hint ?? '');
    const permission = await ensureSpeechRecognitionPermissions();
    if (!permission.granted) return fail(permission.message);
    const mayListen = await listener.makeQuiet();
    close();
    if (!mayListen) return;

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
        onEnd: rest,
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
    listener.take({ text, isByItself });
  }

  /** Nobody spoke. With hands-free, it stays the same open microphone to the user. */
  function listenOn(): void {
    const goesOn = getState().handsFree && retries < MOST_RETRIES;
    retries = goesOn ? retries + 1 : 0;
    if (goesOn) listenLater(RETRY_MS);
    else rest();
  }

  /** Only with hands-free. A tap in between comes first. */
  function listenLater(ms: number): void {
    if (!getState().handsFree) return;
    clearTimeout(later);
    later = setTimeout(() => {
      if (getState().handsFree && listener.isWaiting() && !microphone.isOpen()) void listen(true);
    }, ms);
  }

  return {
    listenLater,
    close,
    start() {
      retries = 0;
      void listen(false);
    },
    /** What was heard so far is all. */
    stop() {
      if (microphone.isOpen()) return microphone.stop();
      clearTimeout(later);
      rest();
    },
    cancel() {
      close();
      retries = 0;
      setState({ phase: 'idle' });
    },
  };
}
