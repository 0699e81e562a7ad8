import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import { anywhere } from '../language/phrases';
import type { AssistantVoice } from './assistantVoice';

export interface VoiceSupport {
  readonly speechInput: boolean;
  readonly speechOutput: boolean;
  /** Why there is no microphone. */
  readonly hint?: string;
}

export interface VoiceState {
  readonly support: VoiceSupport;
  readonly phase: 'idle' | 'listening' | 'hearing' | 'thinking' | 'speaking';
  /** The words heard so far. */
  readonly interimTranscript: string;
  readonly voiceError: string | null;
  /** Replies are read aloud. */
  readonly autoSpeak: boolean;
  /** The microphone opens again after each reply. */
  readonly handsFree: boolean;
  readonly readsMoney: boolean;
}

const MONEY = anywhere('tzs, usd, invoice, ankara, salio, balance, profit, deni, unpaid, hazijalipwa, malipo, payment');

/** Amounts aren't for everybody in the room. */
export function mayBeRead(text: string, { support, readsMoney }: VoiceState): boolean {
  return support.speechOutput && (readsMoney || !(MONEY.test(text) && /\d/.test(text)));
}

/** While nobody can speak: before its code is here, or for good. */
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
