import type { RecognisedText, TextRecognition } from '../../src/platform/textRecognition';

export type { RecognisedLine, RecognisedText, RecognisedWord, TextFrame } from '../../src/platform/textRecognition';

/** What text recognition finds in each picture, by location: just the text, or a complete result. */
export const pictures = new Map<string, string | RecognisedText>();

let isThere = true;

export function setReaderAvailable(available: boolean): void {
  isThere = available;
}

export const textRecognition: TextRecognition = {
  isAvailable: () => isThere,
  async recognise({ uri }): Promise<RecognisedText> {
    const seen = pictures.get(uri);
    if (!isThere || seen === undefined) throw new Error('This picture could not be read.');
    return typeof seen === 'string' ? { text: seen, blocks: [] } : seen;
  },
};
