import { createSpeechRecognitionSession, type SpeechCapture } from './speechCapture';

type Capturing = Parameters<typeof createSpeechRecognitionSession>;

/** One that is opened again and again: what an earlier capture reports late changes nothing. */
export interface Microphone {
  isOpen(): boolean;
  open(...capturing: Capturing): void;
  /** What was heard so far is all. */
  stop(): void;
  /** Nothing is reported any more. */
  close(): void;
}

export function createMicrophone(): Microphone {
  let capture: SpeechCapture | null = null;
  /** Moves on with each capture that ends. */
  let generation = 0;

  function forget(): void {
    generation += 1;
    capture = null;
  }

  return {
    isOpen: () => capture !== null,
    open({ onInterim, onFinal, onNoSpeech, onError, onEnd }, options) {
      const mine = generation;
      const whileMine =
        <Inputs extends readonly unknown[]>(act: (...inputs: Inputs) => void) =>
        (...inputs: Inputs) => {
          if (generation === mine) act(...inputs);
        };
      capture = createSpeechRecognitionSession(
        {
          onInterim: whileMine(onInterim),
          onFinal: whileMine((heard: string) => {
            forget();
            onFinal(heard);
          }),
          onNoSpeech: whileMine(() => {
            forget();
            onNoSpeech();
          }),
          // What was heard before it still comes.
          onError: whileMine((message: string) => {
            capture = null;
            onError(message);
          }),
          onEnd: whileMine(() => {
            capture = null;
            onEnd();
          }),
        },
        options,
      );
    },
    stop: () => capture?.stop(),
    close() {
      const last = capture;
      forget();
      last?.abort();
    },
  };
}
