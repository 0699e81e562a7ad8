/*
 * Holds the sentences that tell the user why speech input doesn't work and what can be done
 * instead. They are looked up first by where the recogniser runs and then by what is in the way,
 * because the same hindrance needs different advice on a phone and in a browser.
 */
import type { SpeechRecognition } from '@/platform/speechRecognition';

/** Why the microphone doesn't work, and what to do about it. */
interface HindranceTexts {
  readonly noRecogniser: string;
  readonly noPermission: string;
  readonly notAllowed: string;
  readonly noMicrophone: string;
}

/**
 * The keys come from the recogniser's own type, so a new place doesn't compile until it has all
 * four texts.
 */
export const speechInputErrorTexts: Readonly<Record<SpeechRecognition['place'], HindranceTexts>> = {
  phone: {
    noRecogniser: 'This phone has no speech recognition. Type your message.',
    noPermission: 'Microphone permission denied — allow mic for HARBO in phone settings.',
    notAllowed: 'Speech recognition is off on this phone. Turn it on in phone settings, or type your message.',
    noMicrophone: "Couldn't use the microphone. Close other apps that are recording, then tap the mic again.",
  },
  browser: {
    noRecogniser: 'This browser has no speech recognition. Type your message, or open HARBO in Chrome or Safari.',
    noPermission: 'Microphone permission denied. Allow the microphone in the address bar, then tap the mic again.',
    notAllowed: "This browser doesn't allow speech recognition. Type your message, or try Chrome or Safari.",
    noMicrophone: 'No microphone was found. Connect one, then tap the mic again.',
  },
};

export const READ_ALOUD_HINT = 'Replies can still be read aloud — tap the speaker icon.';
