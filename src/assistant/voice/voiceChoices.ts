import type { StoreApi } from 'zustand/vanilla';

import { keyValueStore } from '@/platform/keyValueStore';

import type { VoiceState } from './voiceState';

const KEYS = {
  autoSpeak: '@qim_assistant_auto_speak',
  handsFree: '@qim_assistant_hands_free',
  readsMoney: '@qim_assistant_speak_finance',
} as const;

type Choice = keyof typeof KEYS;

/** Brings back what the user has chosen on this device. A choice made before it was read is the newer one. */
export function restoreChoices({ getState, setState }: StoreApi<VoiceState>): void {
  const restore = async (choice: Choice) => {
    const before = getState()[choice];
    const stored = await keyValueStore.get(KEYS[choice]).catch(() => null);
    if ((stored === '0' || stored === '1') && getState()[choice] === before) setState({ [choice]: stored === '1' });
  };
  void Promise.all([restore('autoSpeak'), restore('handsFree'), restore('readsMoney')]);
}

export function keepChoice(choice: Choice, isOn: boolean): void {
  keyValueStore.set(KEYS[choice], isOn ? '1' : '0').catch(() => {});
}
