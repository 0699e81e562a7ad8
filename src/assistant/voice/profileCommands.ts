/*
 * Decides whether a message is about the user's own voice and passes it to the matching answer.
 * Text is normalised before it is compared with the phrase lists, and null tells the caller that
 * the message is about something else.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createPhraseRegex } from '../language/phrases';
import type { AssistantTurnResult, Turn } from '../turn/turn';

const ENROLS = createPhraseRegex(
  'hifadhi sauti yangu, save my voice, store my voice, weka sauti yangu, sajili sauti yangu, enroll my voice, ' +
    'tambua sauti yangu, nifaham sauti yangu, jifunze sauti yangu, jifunze jinsi ninavyoongea, learn how i speak',
);
const ASKS = createPhraseRegex(
  'sauti yangu, my voice, voice profile, umehifadhi sauti, voice saved, nimetambua, jinsi ninavyoongea, how i speak, ' +
    'mtindo wangu wa kuongea, unajua ninavyoongea, umejifunza sauti, speech style',
);

export function isVoiceEnrollmentCommand(text: string): boolean {
  return ENROLS.test(normalizeAssistantText(text));
}

export function isVoiceProfileStatusQuery(text: string): boolean {
  return ASKS.test(normalizeAssistantText(text));
}

/** Answers "hifadhi sauti yangu" (save my voice) and questions about what the assistant has learned since. */
export async function handleVoiceProfileCommands(turn: Turn): Promise<AssistantTurnResult | null> {
  // Enrolment is checked first and wins, because its phrases can contain those of a question:
  // "hifadhi sauti yangu" includes "sauti yangu".
  const isEnrolment = isVoiceEnrollmentCommand(turn.typedText);
  if (!isEnrolment && !isVoiceProfileStatusQuery(turn.typedText)) return null;
  // Loaded on demand, so other messages don't wait for this module.
  const { handleVoiceEnrollment, answerVoiceProfileQuestion } = await import('./profileAnswers');
  return isEnrolment ? handleVoiceEnrollment(turn) : answerVoiceProfileQuestion(turn);
}
