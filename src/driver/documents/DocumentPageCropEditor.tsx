import { type RefObject, useEffect, useRef, useState } from 'react';
import { Image, ScrollView, StyleSheet, Text, View, type ViewInstance } from 'react-native';
import { useStore } from 'zustand';
import { createStore, type StoreApi } from 'zustand/vanilla';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { type PictureSize, pictureCropper } from '@/platform/pictureCropper';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';

import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { confirmRemoval } from './confirmRemoval';
import { cropDocumentPage } from './cropDocumentPage';
import {
  CROP_HANDLE_SIZE,
  type CropHandle,
  containedImageRect,
  cropHandleCenter,
  cropMoveHitRect,
  DEFAULT_DOCUMENT_CROP,
} from './cropGeometry';
import { type CropState, createCropPanResponder } from './cropPanResponder';

interface DocumentPageCropEditorProps {
  /** Location of the photo's file. For another photo, render a new editor. */
  readonly uri: string;
  onRetake(): void;
  /** Receives the file of the cropped page. The editor stays open until the page is saved. */
  onSave(location: string): Promise<void>;
  onCancel?(): void;
}

const UNKNOWN: PictureSize = { width: 0, height: 0 };
/** Uses the view's size for a photo that can't be measured. */
function orView(photo: PictureSize, view: PictureSize): PictureSize {
  return { width: photo.width || view.width, height: photo.height || view.height };
}

const CORNERS = ['nw', 'ne', 'sw', 'se'] as const;

/** Lets the driver crop a photo to the page on it. */
export function DocumentPageCropEditor({ uri, onRetake, onSave, onCancel }: DocumentPageCropEditorProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const own = useStyles(buildStyles);
  const [crop] = useState(() =>
    createStore<CropState>(() => ({
      box: DEFAULT_DOCUMENT_CROP,
      image: { x: 0, y: 0, w: 1, h: 1 },
      isDragging: false,
    })),
  );
  const isDragging = useStore(crop, (state) => state.isDragging);
  const [measured] = useState(() => pictureCropper.sizeOf(uri).catch(() => UNKNOWN));
  const [photo, setPhoto] = useState(UNKNOWN);
  const [view, setView] = useState<PictureSize>({ width: 1, height: 1 });
  const [page, setPage] = useState('');
  const [error, setError] = useState('');
  const [guard, isBusy] = useActionGuard();
  const shown = useRef<ViewInstance>(null);
  // The photo isn't saved yet, and the phone's back button would close the window around the editor.
  useBeforeClose(() => confirmRemoval(1, t));

  useEffect(() => {
    let isOver = false;
    void measured.then((size) => {
      if (!isOver) setPhoto(size);
    });
    return () => {
      isOver = true;
    };
  }, [measured]);
  useEffect(() => crop.setState({ image: containedImageRect(view, orView(photo, view)) }), [crop, view, photo]);

  /** The driver may press Save before the photo is measured. Cropping waits for its size. */
  const cut = async () => cropDocumentPage(uri, orView(await measured, view), crop.getState().box, shown.current);

  // If the driver leaves while a page is being cropped, nothing is saved.
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const work = (next: (location: string) => void | Promise<void>, failure: string) =>
    guard(async () => {
      setError('');
      try {
        const location = page || (await cut());
        if (isOpen.current) await next(location);
      } catch (thrown) {
        setError(thrown instanceof Error && thrown.message ? thrown.message : failure);
      }
    });

  return (
    <View style={own.editor}>
      {/* With large letters, a small phone can't show everything. The save button below always stays visible. */}
      {/* On iPhones, the page would otherwise scroll along with a dragged corner. */}
      <ScrollView
        keyboardShouldPersistTaps="handled"
        scrollEnabled={!isDragging}
        alwaysBounceVertical={false}
        contentContainerStyle={own.content}
      >
        <View>
          <Text role="heading" style={styles.heading}>
            {page ? 'Cropped page / Picha iliyokatwa' : 'Kata picha'}
          </Text>
          <Text style={styles.muted}>
            {page
              ? 'Hii ndiyo picha itakayopakiwa. This is the page that will be saved.'
              : 'Vuta pembe nne za bluu. Kisha Kata, kisha Hifadhi ukurasa. Ghairi haiendi kurasa zilizohifadhiwa.'}
          </Text>
        </View>
        {page ? (
          <Image
            accessible
            accessibilityLabel="Cropped page / Picha iliyokatwa"
            source={{ uri: page }}
            resizeMode="contain"
            style={own.preview}
          />
        ) : (
          <View style={own.preview} onLayout={({ nativeEvent: { layout } }) => setView(layout)}>
            <Image source={{ uri }} resizeMode="contain" style={[StyleSheet.absoluteFill, own.outside]} />
            <CropBox uri={uri} crop={crop} shown={shown} />
          </View>
        )}
        {error !== '' && (
          <Text role="alert" style={styles.error}>
            {error}
          </Text>
        )}
        <View style={own.row}>
          {page ? (
            <ActionButton tone="plain" label="Adjust / Rekebisha" onPress={() => setPage('')} />
          ) : (
            <ActionButton
              tone="plain"
              label={isBusy ? '…' : 'Crop / Kata'}
              accessibilityLabel="Crop / Kata"
              disabled={isBusy}
              onPress={() => void work(setPage, 'Kata tena. Try Crop again.')}
            />
          )}
          <ActionButton tone="plain" label="Retake / Piga tena" onPress={onRetake} />
          {onCancel && <ActionButton tone="plain" label="Cancel / Ghairi" onPress={onCancel} />}
        </View>
      </ScrollView>
      <RequestButton
        label="Save page / Hifadhi ukurasa"
        sending={t('Inahifadhi…', 'Saving…')}
        busy={isBusy}
        onPress={() => void work(onSave, 'Hifadhi ukurasa haikufaulu. Save page failed.')}
      />
    </View>
  );
}

interface CropPartProps {
  readonly crop: StoreApi<CropState>;
}

interface CropBoxProps extends CropPartProps {
  readonly uri: string;
  /** The page as shown. It is captured from the screen if the device can't crop the photo. */
  readonly shown: RefObject<ViewInstance | null>;
}

function CropBox({ uri, crop, shown }: CropBoxProps) {
  const own = useStyles(buildStyles);
  const { box, image } = useStore(crop);
  const left = box.x * image.w;
  const top = box.y * image.h;
  return (
    <View style={[own.over, { left: image.x, top: image.y, width: image.w, height: image.h }]}>
      <View style={[own.over, own.box, { left, top, width: box.w * image.w, height: box.h * image.h }]}>
        <View ref={shown} collapsable={false} style={own.page}>
          <Image source={{ uri }} style={[own.over, { left: -left, top: -top, width: image.w, height: image.h }]} />
        </View>
        <View style={[StyleSheet.absoluteFill, own.outline]} />
      </View>
      <Grip crop={crop} handle="move" />
      {CORNERS.map((handle) => (
        <Grip key={handle} crop={crop} handle={handle} />
      ))}
    </View>
  );
}

function Grip({ crop, handle }: CropPartProps & { readonly handle: CropHandle }) {
  const own = useStyles(buildStyles);
  const { box, image } = useStore(crop);
  const [drag] = useState(() => createCropPanResponder(crop, handle));
  if (handle === 'move') {
    return <View {...drag.panHandlers} style={[own.over, HELD, cropMoveHitRect(box, image)]} />;
  }
  const { x, y } = cropHandleCenter(box, image, handle);
  return (
    <View
      {...drag.panHandlers}
      testID={`crop-${handle}`}
      style={[own.over, own.corner, HELD, { left: x - CROP_HANDLE_SIZE / 2, top: y - CROP_HANDLE_SIZE / 2 }]}
    />
  );
}

/** In a browser, dragging would otherwise scroll the page or select text. */
const HELD = { userSelect: 'none', touchAction: 'none' } as const;

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    editor: {
      flex: 1,
      width: '100%',
      maxWidth: 720,
      alignSelf: 'center',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.md,
      backgroundColor: palette.canvas,
    },
    content: { flexGrow: 1, gap: PREMIUM_SPACE.md },
    preview: { flex: 1, minHeight: 200 },
    outside: { opacity: 0.45 },
    over: { position: 'absolute' },
    box: { pointerEvents: 'none' },
    page: { flex: 1, overflow: 'hidden' },
    outline: { borderWidth: 3, borderColor: '#2563EB' },
    corner: {
      width: CROP_HANDLE_SIZE,
      height: CROP_HANDLE_SIZE,
      borderRadius: CROP_HANDLE_SIZE / 2,
      borderWidth: 3,
      borderColor: '#FFFFFF',
      backgroundColor: '#2563EB',
    },
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });
