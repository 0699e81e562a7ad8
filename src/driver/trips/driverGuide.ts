import { textToSpeech } from '@/platform/textToSpeech';

/** Reads a Swahili sentence aloud. Does nothing on a phone that can't speak. */
export async function playDriverGuide(text: string): Promise<void> {
  const sentence = text.trim();
  if (sentence) await textToSpeech.speak(sentence, { language: 'sw-TZ', rate: 0.85 }).catch(() => {});
}

export async function stopDriverGuide(): Promise<void> {
  await textToSpeech.stop().catch(() => {});
}
