import { normalizeAssistantText } from '@/records/matching/assistantText';

import { escapeRegExp } from '../language/phrases';
import { inferVoiceStyleMatch, splitNormalizedWords } from './speechStyle';
import { defaultVoicePhrase, type VoiceProfile } from './voiceProfile';

export interface VoiceAuthResult {
  /** Whether the message contains the user's voice phrase. This doesn't prove who is speaking. */
  readonly verified: boolean;
  /** The message without the voice phrase. Empty if it contained nothing else. */
  readonly stripped: string;
  readonly matchedPhrase?: string;
}

const AFTER_PHRASE = '[,\\s-]*';

/** Finds the user's voice phrase in a message, even if speech recognition has misspelt it. */
export function extractVoiceAuthFromText(text: string, profile: VoiceProfile | null): VoiceAuthResult {
  const typed = text.trim();
  if (!typed || !profile) return { verified: false, stripped: typed };
  const said = normalizeAssistantText(typed);
  const { displayName, voicePhrase, speechStyle } = profile;

  const phrase = [voicePhrase, defaultVoicePhrase(displayName), displayName, ...speechStyle.nameVariants]
    .map(normalizeAssistantText)
    .filter((each) => each.length >= 3)
    .sort((one, other) => other.length - one.length)
    .find((each) => said === each || said.startsWith(`${each} `) || said.startsWith(`${each},`));
  if (phrase) {
    const stripped = typed.replace(new RegExp(`^${escapeRegExp(phrase)}${AFTER_PHRASE}`, 'i'), '').trim();
    return { verified: true, stripped, matchedPhrase: phrase };
  }

  const names = splitNormalizedWords(displayName).filter((word) => word.length >= 2);
  if (names.length >= 2 && said.includes('amri') && names.every((name) => said.includes(name))) {
    const upToCommand = new RegExp(`^.*?${escapeRegExp(names.at(-1) ?? '')}\\s*amri${AFTER_PHRASE}`, 'is');
    const stripped = typed.replace(upToCommand, '').trim() || typed;
    return { verified: true, stripped, matchedPhrase: defaultVoicePhrase(displayName) };
  }

  const { matched, reason } = inferVoiceStyleMatch(typed, profile);
  return { verified: matched, stripped: typed, matchedPhrase: matched ? reason : undefined };
}
