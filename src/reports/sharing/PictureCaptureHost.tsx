import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View, type ViewInstance } from 'react-native';

import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { waitUntilIdle } from '@/platform/appState';
import { captureView } from '@/platform/viewCapture';

import { shareNativeFile } from './nativeShareSheet';

const ASSETS_WAIT_MS = 12_000;

export interface PictureHost<Model> {
  /** Draws the model on its card and shares a picture of the card. Ends when the share sheet has closed. */
  captureAndShare(model: Model): Promise<void>;
}

interface PictureCaptureHostProps<Model> {
  readonly ref: Ref<PictureHost<Model>>;
  /** Must call `onAssetsReady` when the logo has loaded. */
  card(model: Model, onAssetsReady: () => void): ReactNode;
  dialogTitle(model: Model): string;
  fileBase(model: Model): string;
  readonly timeOutMessage: string;
  readonly missingViewMessage: string;
}

interface Capture<Model> {
  readonly id: number;
  readonly model: Model;
  onAssetsReady(): void;
}

/**
 * Draws a card off-screen, takes a picture of it and removes the card. Renders nothing when no picture is requested.
 */
export function PictureCaptureHost<Model>({
  ref,
  card,
  dialogTitle,
  fileBase,
  timeOutMessage,
  missingViewMessage,
}: PictureCaptureHostProps<Model>) {
  const [capture, setCapture] = useState<Capture<Model> | null>(null);
  const frame = useRef<ViewInstance>(null);
  const last = useRef({ id: 0, done: Promise.resolve() });

  const takePicture = async (model: Model, id: number) => {
    try {
      const assets = new Promise<void>((resolve) => setCapture({ id, model, onAssetsReady: resolve }));
      const { timedOut } = await waitWithBudget(assets, ASSETS_WAIT_MS);
      if (timedOut) throw new Error(timeOutMessage);
      await waitUntilIdle();
      await nextFrame();
      await nextFrame();
      if (!frame.current) throw new Error(missingViewMessage);
      const location = await captureView(frame.current, fileBase(model));
      await shareNativeFile(location, { mimeType: 'image/png', dialogTitle: dialogTitle(model) });
    } finally {
      setCapture(null);
    }
  };

  useImperativeHandle(ref, () => ({
    captureAndShare(model) {
      // One picture after another, because there is only one card.
      const id = last.current.id + 1;
      const picture = last.current.done.then(() => takePicture(model, id));
      last.current = { id, done: picture.catch(() => {}) };
      return picture;
    },
  }));

  if (!capture) return null;
  return (
    <View style={styles.besideTheScreen} aria-hidden>
      <View key={capture.id} ref={frame} collapsable={false}>
        {card(capture.model, capture.onAssetsReady)}
      </View>
    </View>
  );
}

function nextFrame(): Promise<void> {
  return new Promise((resolve) => {
    requestAnimationFrame(() => resolve());
  });
}

const styles = StyleSheet.create({
  besideTheScreen: { position: 'absolute', top: 0, left: -9999, pointerEvents: 'none' },
});
