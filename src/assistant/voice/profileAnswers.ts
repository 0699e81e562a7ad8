/*
 * Writes the replies about a user's saved voice, either from the profile in the turn's options or
 * by enrolling first. Without a known user, both functions return null instead of a reply. A new
 * profile travels back in the result, from where the assistant's voice takes it over.
 */
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { enrollVoiceProfile } from './voiceProfile';
import { voiceEnrollmentSuccessMessage, voiceProfileStatusMessage } from './voiceReplies';

export async function answerVoiceProfileQuestion({ session, options }: Turn): Promise<AssistantTurnResult | null> {
  const { userContext, voiceProfile = null } = options;
  if (!userContext?.userId) return null;
  return {
    message: voiceProfileStatusMessage(voiceProfile, userContext.displayName),
    session,
    suggestions: [voiceProfile ? 'Nisaidie leo' : 'Hifadhi sauti yangu', 'Unaweza nini?'],
  };
}

export async function handleVoiceEnrollment({
  typedText,
  session,
  options,
}: Turn): Promise<AssistantTurnResult | null> {
  const { userContext, voiceProfile: existing, fromVoice } = options;
  if (!userContext?.userId) return null;
  const { userId, displayName, isAdmin } = userContext;
  // Typed text shows nothing about how the user speaks, so just a spoken command serves as first
  // sample.
  const seedUtterance = fromVoice ? typedText : undefined;
  const voiceProfile = await enrollVoiceProfile({ userId, displayName, existing, seedUtterance });
  return {
    message: voiceEnrollmentSuccessMessage(displayName, voiceProfile.voicePhrase, isAdmin),
    session,
    voiceProfile,
    suggestions: ['Nipe ripoti ya truck owner', 'Kuna invoice ngapi hazijalipwa?', 'Unaweza nini?'],
  };
}
