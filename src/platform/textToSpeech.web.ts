import { findVoiceForLanguage } from './findVoiceForLanguage';
import type { TextToSpeech } from './textToSpeech';

/** A browser that doesn't allow speech reports nothing at all, so we stop waiting after this time. */
const LONGEST_START_MS = 5000;

const speech = typeof window === 'undefined' ? undefined : window.speechSynthesis;

/** The text that is being read. Some browsers don't report its end unless a variable refers to it. */
let current: SpeechSynthesisUtterance | undefined;
let isPrepared = false;

/**
 * Browsers allow speech only after a tap or a key press, and some only if it began during one. So this speaks an empty
 * text.
 */
function prepare(): void {
  for (const event of PREPARING) window.removeEventListener(event, prepare, true);
  isPrepared = true;
  if (speech && !speech.speaking) {
    const silence = new SpeechSynthesisUtterance('');
    silence.volume = 0;
    speech.speak(silence);
  }
}

const PREPARING = ['pointerup', 'keydown'] as const;
if (speech) for (const event of PREPARING) window.addEventListener(event, prepare, true);

export const textToSpeech: TextToSpeech = {
  hasVoice: () => speech !== undefined && speech.getVoices().length > 0,
  onVoices(listener) {
    speech?.addEventListener?.('voiceschanged', listener);
    return () => speech?.removeEventListener?.('voiceschanged', listener);
  },
  async speak(text, { language, rate }) {
    if (!speech || !(isPrepared || navigator.userActivation?.hasBeenActive)) return;
    // Some browsers skip the next text after an unnecessary `cancel`.
    if (speech.speaking || speech.pending) speech.cancel();
    const voices = speech.getVoices().map((voice) => ({ language: voice.lang, voice }));
    const own = voices.find(({ voice }) => voice.default) ?? voices[0];
    const reader = findVoiceForLanguage(language, voices) ?? own;
    const spoken = new SpeechSynthesisUtterance(text);
    spoken.lang = reader?.language ?? language;
    spoken.voice = reader?.voice ?? null;
    spoken.rate = rate;
    current = spoken;
    await new Promise<void>((resolve) => {
      const silent = setTimeout(resolve, LONGEST_START_MS);
      spoken.onstart = () => clearTimeout(silent);
      // A text that was stopped ends with an error event.
      spoken.onend = spoken.onerror = () => {
        clearTimeout(silent);
        resolve();
      };
      speech.speak(spoken);
    });
    if (current === spoken) current = undefined;
  },
  async stop() {
    speech?.cancel();
  },
};
