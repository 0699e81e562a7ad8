import type { RecognisedText, TextRecognition } from '../../src/platform/textRecognition';

export type { RecognisedLine, RecognisedText, RecognisedWord, TextFrame } from '../../src/platform/textRecognition';

/** What the reader sees in each picture, by its location. */
export const pictures = new Map<string, string>();

let isThere = true;

export function setReaderAvailable(available: boolean): void {
  isThere = available;
}

export const textRecognition: TextRecognition = {
  isAvailable: () => isThere,
  async recognise({ uri }): Promise<RecognisedText> {
    const text = pictures.get(uri);
    if (!isThere || text === undefined) throw new Error('This picture could not be read.');
    return { text, blocks: [] };
  },
};
