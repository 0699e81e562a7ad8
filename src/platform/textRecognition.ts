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
  /** In the order in which the reader looked at the picture, which needn't be that of its lines. */
  readonly blocks: readonly { readonly lines: readonly RecognisedLine[] }[];
}

/** What reads the words in a picture, without sending it anywhere. */
export interface TextRecognition {
  /** False where this build has no reader, and while a browser couldn't load it: the next picture tries again. */
  isAvailable(): boolean;
  /** Fails for what is no picture, and where there is no reader. */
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
    if (!reader) throw new Error('This build of the app reads no pictures.');
    // It also opens what other apps share, so nothing has to be copied.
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
