import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

import { emptySpeechStyle, learnSpeechStyleFromUtterance, readSpeechStyle, type SpeechStyle } from './speechStyle';

/** How the assistant recognises a user's commands. It compares words only, not the sound of the voice. */
export interface VoiceProfile {
  readonly userId: string;
  readonly displayName: string;
  /** The phrase that the user says before a command. */
  readonly voicePhrase: string;
  readonly enrolledAt: string;
  readonly enrollCount: number;
  readonly speechStyle: SpeechStyle;
}

/** The device stores only one profile. A new user replaces it. */
const PROFILE = '@qim_assistant_voice_profile_v1';

/** The phrase for a name, such as "Asha Mushi amri" (Asha Mushi commands). */
export function defaultVoicePhrase(name: string): string {
  return `${name.trim()} amri`.trim();
}

/** Null if this user has no profile on this device. */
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
  /** The user's request to save the voice, if it was spoken. */
  readonly seedUtterance?: string;
}

/** Saves a voice profile. If the user already has one, the speech style is kept. */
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

/** Learns from a spoken message. Returns the same profile if there was nothing to learn. */
export async function recordVoiceUtteranceStyle(profile: VoiceProfile, utterance: string): Promise<VoiceProfile> {
  const learned = learnSpeechStyleFromUtterance(profile, utterance, profile.displayName);
  if (learned !== profile) await saveVoiceProfile(learned);
  return learned;
}
