import { requireOptionalNativeModule } from 'expo';

import type { PickedFile } from './pickedFile';

/** In pixels of the picture. */
export interface TextFrame {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

export interface RecognisedWord {
  readonly text: string;
  readonly frame?: TextFrame;
}

export interface RecognisedLine extends RecognisedWord {
  readonly elements: readonly RecognisedWord[];
}

export interface RecognisedText {
  readonly text: string;
  /** In the order in which the text was recognised. The lines may be in another order. */
  readonly blocks: readonly { readonly lines: readonly RecognisedLine[] }[];
}

/** Recognises the text in a picture, on this device. */
export interface TextRecognition {
  /**
   * False if this build has no text recognition, or the browser couldn't load it. `recognise` tries to load it again.
   */
  isAvailable(): boolean;
  /** Fails if the file isn't a picture, or if there is no text recognition. */
  recognise(picture: PickedFile): Promise<RecognisedText>;
}

interface Box {
  readonly x?: number;
  readonly y?: number;
  readonly width?: number;
  readonly height?: number;
}

interface NativeWord {
  readonly text: string;
  readonly boundingBox?: Box;
}

interface NativeReader {
  recognizeText(location: string): Promise<{
    readonly text: string;
    readonly blocks: readonly {
      readonly lines: readonly (NativeWord & { readonly elements: readonly NativeWord[] })[];
    }[];
  }>;
}

function nativeReader(): NativeReader | null {
  return requireOptionalNativeModule<NativeReader>('ExpoMlkitOcr');
}

export const textRecognition: TextRecognition = {
  isAvailable: () => nativeReader() !== null,
  async recognise({ uri }) {
    const reader = nativeReader();
    if (!reader) throw new Error("This version of the app can't read the text in pictures.");
    // The module can open files from other apps too, so they needn't be copied first.
    const { text, blocks } = await reader.recognizeText(uri);
    return {
      text,
      blocks: blocks.map(({ lines }) => ({
        lines: lines.map((line) => ({ ...wordOf(line), elements: line.elements.map(wordOf) })),
      })),
    };
  },
};

function wordOf({ text, boundingBox }: NativeWord): RecognisedWord {
  const { x, y, width, height } = boundingBox ?? {};
  const isPlaced = x !== undefined && y !== undefined && width !== undefined && height !== undefined;
  return { text, frame: isPlaced ? { left: x, top: y, width, height } : undefined };
}
