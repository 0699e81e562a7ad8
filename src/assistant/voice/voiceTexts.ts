import type { SpeechRecognition } from '@/platform/speechRecognition';

/** What hinders listening, and where it is mended. */
interface HindranceTexts {
  readonly noRecogniser: string;
  readonly noPermission: string;
  readonly notAllowed: string;
  readonly noMicrophone: string;
}

export const hindranceTexts: Readonly<Record<SpeechRecognition['place'], HindranceTexts>> = {
  phone: {
    noRecogniser: 'This phone has no speech recognition. Type your message.',
    noPermission: 'Microphone permission denied — allow mic for HARBO in phone settings.',
    notAllowed:
      'Speech recognition is switched off on this phone — switch it on in phone settings, or type your message.',
    noMicrophone: 'The microphone could not be used — close other apps that record, then tap the mic again.',
  },
  browser: {
    noRecogniser: 'This browser cannot listen. Type your message, or open HARBO in Chrome or Safari.',
    noPermission: 'Microphone permission denied — allow it for this page beside the address, then tap the mic again.',
    notAllowed: 'This browser does not allow speech recognition here. Type your message, or try Chrome or Safari.',
    noMicrophone: 'No microphone was found — connect one, then tap the mic again.',
  },
};

export const READS_ALOUD = 'Replies can still be read aloud — tap the speaker icon.';
