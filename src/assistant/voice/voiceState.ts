import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import { createPhraseRegex } from '../language/phrases';
import type { AssistantVoice } from './assistantVoice';

export interface VoiceSupport {
  readonly speechInput: boolean;
  readonly speechOutput: boolean;
  /** Why the microphone can't be used. */
  readonly hint?: string;
}

export interface VoiceState {
  readonly support: VoiceSupport;
  readonly phase: 'idle' | 'listening' | 'hearing' | 'thinking' | 'speaking';
  readonly interimTranscript: string;
  readonly voiceError: string | null;
  /** Whether replies are read aloud. */
  readonly autoSpeak: boolean;
  /** Whether the microphone opens again after each reply. */
  readonly handsFree: boolean;
  readonly readsMoney: boolean;
}

const MONEY = createPhraseRegex(
  'tzs, usd, invoice, ankara, salio, balance, profit, deni, unpaid, hazijalipwa, malipo, payment',
);

/** Amounts aren't read aloud unless the user has allowed it, because others may be listening. */
export function canReadAloud(text: string, { support, readsMoney }: VoiceState): boolean {
  return support.speechOutput && (readsMoney || !(MONEY.test(text) && /\d/.test(text)));
}

/** State while there is no voice, because its code isn't loaded yet or loading has failed. */
const silence = createStore<VoiceState>(() => ({
  support: { speechInput: false, speechOutput: false },
  phase: 'idle',
  interimTranscript: '',
  voiceError: null,
  autoSpeak: false,
  handsFree: false,
  readsMoney: false,
}));

export function useVoiceState(voice: AssistantVoice | null): VoiceState {
  return useStore(voice?.store ?? silence);
}

export function isListening({ phase }: VoiceState): boolean {
  return phase === 'listening' || phase === 'hearing';
}
