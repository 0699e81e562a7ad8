/*
 * Joins one user's voice session with the voice profile and vocabulary that belong to that user.
 * Both load in the background, and the session fetches its hints through a callback, so whatever
 * has loaded or been learned by then counts. A message goes through understand before the turn,
 * which reads the current profile, and the answer comes back through learn, which may replace that
 * profile for the next message.
 */
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { speechRecognition } from '@/platform/speechRecognition';

import type { AssistantTurnOptions, AssistantTurnResult } from '../turn/turn';
import type { AssistantUserContext } from '../turn/userContext';
import { buildPersonalizedSpeechContextPhrases } from './speechPhrases';
import { emptySpeechStyle, speechStyleHintForBackend } from './speechStyle';
import { extractVoiceAuthFromText } from './voicePhrase';
import { loadVoiceProfile, recordVoiceUtteranceStyle, type VoiceProfile } from './voiceProfile';
import { voiceRecognizedGreeting } from './voiceReplies';
import { createVoiceSession, type RecognizedSpeech, type VoiceSession } from './voiceSession';
import { loadAssistantVoiceVocabulary, NO_VOCABULARY } from './voiceVocabulary';

/** A message with what is known about its speaker. */
export interface SpokenMessage {
  /** The message without the user's voice phrase, such as "Asha Mushi amri". */
  readonly words: string;
  /**
   * Partial, because understand fills in just the fields that depend on the voice and the speaker.
   */
  readonly options: Partial<AssistantTurnOptions>;
  /** Text to show above the reply, or empty. */
  readonly greeting: string;
}

/** Listens to one user, reads replies aloud, and learns how the user speaks. */
export interface AssistantVoice extends VoiceSession {
  /** Resolves when the saved voice profile is loaded. */
  readonly ready: Promise<void>;
  /**
   * Also false while a saved profile is still loading, so wait for ready where the difference
   * matters.
   */
  isEnrolled(): boolean;
  /**
   * Leave out heard for a typed message.
   */
  understand(words: string, heard?: RecognizedSpeech): SpokenMessage;
  /** Call this after each successful answer. It never rejects. */
  learn(result: AssistantTurnResult, heard?: RecognizedSpeech): Promise<void>;
}

/**
 * Matches the whole word in either case: "Amri" counts, "amrika" doesn't.
 */
const COMMAND = /\bamri\b/i;

export function createAssistantVoice(token: string, context: AssistantUserContext): AssistantVoice {
  const { userId = '', displayName } = context;
  // Taken at creation, so that learn can tell later whether another login has replaced this one.
  const epoch = currentAuthSessionEpoch();
  let profile: VoiceProfile | null = null;
  let vocabulary = NO_VOCABULARY;

  // A function instead of a fixed object, because profile and vocabulary are reassigned after this
  // call.
  const session = createVoiceSession(() => ({
    phrases: buildPersonalizedSpeechContextPhrases(profile, displayName, vocabulary),
    vocabulary,
    style: profile?.speechStyle ?? emptySpeechStyle(displayName),
  }));

  // An enrolment may finish before the saved profile arrives. The newer profile then stays.
  const ready = loadVoiceProfile(userId).then((stored) => {
    profile ??= stored;
  });
  // Not part of ready: until it arrives, NO_VOCABULARY is used.
  if (speechRecognition.isThere()) {
    void loadAssistantVoiceVocabulary(token, userId).then((known) => {
      vocabulary = known;
    });
  }

  return {
    ...session,
    ready,
    isEnrolled: () => profile !== null,
    understand(words, heard) {
      // Spoken words are checked even without "amri", because a learned way of speaking can
      // identify the user too. Typed words need "amri" to be checked.
      const mayCommand = heard !== undefined || COMMAND.test(words);
      const { verified, stripped } = extractVoiceAuthFromText(mayCommand ? words : '', profile);
      const isLearned = (profile?.speechStyle.sampleCount ?? 0) >= 3;
      // A message may consist of the voice phrase alone, which leaves nothing after stripping. The
      // full words are then kept, so "Neema Joseph amri" doesn't become an empty message.
      return {
        words: (verified && stripped) || words,
        options: {
          fromVoice: heard !== undefined,
          isHandsFree: heard?.isByItself === true && speechRecognition.place === 'browser',
          voiceVerified: verified,
          voiceProfile: profile,
          speechStyleHint: speechStyleHintForBackend(profile),
        },
        greeting: verified ? voiceRecognizedGreeting(context, isLearned) : '',
      };
    },
    async learn({ voiceProfile }, heard) {
      // A profile from an enrolment replaces the current one and isn't given this message as a
      // further sample. Otherwise a spoken message updates an existing profile, and if that fails,
      // the current one stays.
      if (voiceProfile) profile = voiceProfile;
      else if (heard && profile && !authSessionWasReplaced(epoch)) {
        profile = await recordVoiceUtteranceStyle(profile, heard.text).catch(() => profile);
      }
    },
  };
}
