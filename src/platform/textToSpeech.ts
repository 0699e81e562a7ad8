/** Reads texts aloud. Every operation may fail, and a device may lack the voice. */
export interface TextToSpeech {
  /** Ends whatever is being spoken, and speaks this. */
  speak(text: string, options: { readonly language: string; readonly rate: number }): Promise<void>;
  stop(): Promise<void>;
}

// Most people never let anything be read: the voice comes with the first text.
const load = () => import('expo-speech');

export const textToSpeech: TextToSpeech = {
  async speak(text, options) {
    const speech = await load();
    await speech.stop();
    speech.speak(text, options);
  },
  stop: async () => (await load()).stop(),
};
