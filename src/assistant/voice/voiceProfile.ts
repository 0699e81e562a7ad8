import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

import { emptySpeechStyle, learnSpeechStyleFromUtterance, readSpeechStyle, type SpeechStyle } from './speechStyle';

/** By what the assistant recognises a user's commands: words alone, never the sound of a voice. */
export interface VoiceProfile {
  readonly userId: string;
  readonly displayName: string;
  /** Said before a command. */
  readonly voicePhrase: string;
  readonly enrolledAt: string;
  readonly enrollCount: number;
  readonly speechStyle: SpeechStyle;
}

/** One for the device: whoever enrols takes the place of the one before. */
const PROFILE = '@qim_assistant_voice_profile_v1';

/** "Asha Mushi amri" */
export function defaultVoicePhrase(name: string): string {
  return `${name.trim()} amri`.trim();
}

/** Null for a user who hasn't enrolled here. */
export async function loadVoiceProfile(userId: string): Promise<VoiceProfile | null> {
  const stored = parseJsonRecord(await keyValueStore.get(PROFILE).catch(() => null));
  const [displayName, voicePhrase] = [fieldText(stored?.displayName), fieldText(stored?.voicePhrase)];
  if (!stored || !userId.trim() || stored.userId !== userId.trim() || !displayName || !voicePhrase) return null;
  return {
    userId: userId.trim(),
    displayName,
    voicePhrase,
    enrolledAt: fieldText(stored.enrolledAt),
    enrollCount: Number(stored.enrollCount) || 1,
    speechStyle: readSpeechStyle(stored.speechStyle, displayName),
  };
}

export async function saveVoiceProfile(profile: VoiceProfile): Promise<void> {
  await keyValueStore.set(PROFILE, JSON.stringify(profile));
}

interface Enrolment {
  readonly userId: string;
  readonly displayName: string;
  readonly existing?: VoiceProfile | null;
  /** The request itself, when it was spoken. */
  readonly seedUtterance?: string;
}

/** Whoever enrols again gets the phrase anew, and keeps what was learned. */
export async function enrollVoiceProfile(enrolment: Enrolment): Promise<VoiceProfile> {
  const { userId, displayName, existing, seedUtterance = '' } = enrolment;
  const fresh: VoiceProfile = {
    userId: userId.trim(),
    displayName,
    voicePhrase: defaultVoicePhrase(displayName),
    enrolledAt: new Date().toISOString(),
    enrollCount: (existing?.enrollCount ?? 0) + 1,
    speechStyle: existing?.speechStyle ?? emptySpeechStyle(displayName),
  };
  const profile = learnSpeechStyleFromUtterance(fresh, seedUtterance, displayName);
  await saveVoiceProfile(profile);
  return profile;
}

/** Learns from a spoken message; the profile itself when that taught nothing. */
export async function recordVoiceUtteranceStyle(profile: VoiceProfile, utterance: string): Promise<VoiceProfile> {
  const learned = learnSpeechStyleFromUtterance(profile, utterance, profile.displayName);
  if (learned !== profile) await saveVoiceProfile(learned);
  return learned;
}
