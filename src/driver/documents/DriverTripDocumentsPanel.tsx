import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { CameraAccessDenied, loadInterruptedPhoto, rememberOpenPhoto, takePhotoFor } from '@/core/camera/takePhotoFor';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { fileStore } from '@/platform/fileStore';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import type { TripDocumentsProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { formatTripTitle } from '../trips/tripLabels';
import { confirmRemoval } from './confirmRemoval';
import { DocumentPageCropEditor } from './DocumentPageCropEditor';
import { RoutePages } from './RoutePages';
import {
  addTripPage,
  clearUploadResults,
  deleteTripPages,
  getRouteDocuments,
  loadTripPages,
  tripDocumentsStore,
} from './tripPages';

/**
 * Lets the driver photograph and upload a route's papers. Pages stay visible here until the office has received them,
 * even after the trip.
 */
export function DriverTripDocumentsPanel(props: TripDocumentsProps) {
  // A photo belongs to the route for which it was taken, even if the next one starts before it is saved.
  const [begun, setBegun] = useState<Pick<TripDocumentsProps, 'routeId' | 'trip'> | null>(null);
  const { routeId, trip } = begun ?? props;
  const [newest, setNewest] = useState('');
  return (
    <TripDocuments
      key={`${props.token} ${routeId}`}
      {...props}
      routeId={routeId}
      trip={trip}
      newest={newest}
      onNewest={setNewest}
      onPhoto={(isOpen) => setBegun(isOpen ? { routeId, trip } : null)}
    />
  );
}

interface OpenedDocumentsProps extends TripDocumentsProps {
  /** The page that was photographed last. Its card asks what kind of paper it is. */
  readonly newest: string;
  onNewest(page: string): void;
  /** `isOpen` is true from the press on Scan until the photo is saved or discarded. */
  onPhoto(isOpen: boolean): void;
}

function TripDocuments(props: OpenedDocumentsProps) {
  const { token, routeId, trip, isTripUnread, newest, onNewest, onPhoto, onCroppingChange } = props;
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [photo, setPhoto] = useState('');
  const [guard, isScanning] = useActionGuard();
  const all = useStore(tripDocumentsStore);
  const hasPages = getRouteDocuments(routeId, all).draft.pages.length > 0;
  // Other trips whose last pages have just arrived stay visible too, so that the driver sees the result.
  const others = Object.keys(all).filter((other) => {
    const { draft, confirmed } = getRouteDocuments(other, all);
    return other !== routeId && (draft.pages.length > 0 || confirmed > 0);
  });
  const tellCropping = useEffectEvent((isCropping: boolean) => onCroppingChange?.(isCropping));
  const tellPhoto = useEffectEvent(onPhoto);
  const hasPhoto = isScanning || photo !== '';
  useEffect(() => tellPhoto(hasPhoto), [hasPhoto]);
  useEffect(() => tellCropping(photo !== ''), [photo]);
  useEffect(() => (photo ? rememberOpenPhoto(`route ${routeId}`, photo) : undefined), [photo, routeId]);
  useEffect(() => {
    void loadTripPages();
    if (routeId) void loadInterruptedPhoto(`route ${routeId}`).then((left) => left && setPhoto(left.location));
    return clearUploadResults;
  }, [routeId]);

  const scan = () =>
    guard(async () => {
      try {
        const taken = await takePhotoFor(`route ${routeId}`);
        if (taken) setPhoto(taken.location);
      } catch (error) {
        void showAlert(
          t('Kamera', 'Camera'),
          error instanceof CameraAccessDenied
            ? t(
                'Ruhusu kamera ili upige picha ya delivery note iliyosainiwa au risiti.',
                'Allow camera to scan the signed note or receipt.',
              )
            : t('Hatukuweza kufungua kamera. Jaribu tena.', "Couldn't open the camera. Try again."),
        );
      }
    });

  if (photo) {
    return (
      <DocumentPageCropEditor
        key={photo}
        uri={photo}
        onRetake={() => {
          setPhoto('');
          void scan();
        }}
        onCancel={() => setPhoto('')}
        onSave={async (page) => {
          onNewest(await addTripPage(routeId, trip, page));
          setPhoto('');
          // The page now waits for the office in `pictureStore`.
          for (const file of [page, photo]) await fileStore.removeCopy(file);
        }}
      />
    );
  }
  return (
    <FormScrollView contentContainerStyle={styles.column}>
      <Text style={styles.muted}>
        {t(
          'Piga picha ya document, kata sehemu zisizohitajika, ihifadhi, kisha itume. Kurasa zinabaki kwenye simu hii hadi ofisi izipokee. Kutuma risiti si kuomba pesa.',
          'Take a photo of the paper, crop it, save it, then upload it. Pages stay on this phone until the office has received them. Uploading a receipt is not a request for money.',
        )}
      </Text>
      {routeId ? (
        <>
          <Text style={styles.strong}>{formatTripTitle(trip, t)}</Text>
          <ActionButton
            tone={hasPages ? 'plain' : 'primary'}
            icon="camera"
            label={hasPages ? 'Add page / Ongeza ukurasa' : 'Scan / Piga picha'}
            busy={isScanning}
            style={styles.big}
            onPress={() => void scan()}
          />
          <RoutePages token={token} routeId={routeId} newest={newest} />
        </>
      ) : (
        <Text style={styles.text}>
          {isTripUnread
            ? t('Safari yako bado haijafunguka.', "Your trip hasn't loaded yet.")
            : t('Hakuna njia hai ya kuweka nyaraka.', 'No route is assigned for documents yet.')}
        </Text>
      )}
      {others.map((other) => (
        <View key={other} style={styles.card}>
          <Text role="heading" style={styles.heading}>
            {formatTripTitle(getRouteDocuments(other, all).draft.trip, t)}
          </Text>
          <RoutePages token={token} routeId={other} newest={newest} />
          <ThrowAway routeId={other} />
        </View>
      ))}
    </FormScrollView>
  );
}

/** Deletes the pages of a trip that is over. The office may have received the papers in another way. */
function ThrowAway({ routeId }: { readonly routeId: string }) {
  const { t } = useDriverLanguage();
  const { draft, isUploading } = getRouteDocuments(routeId, useStore(tripDocumentsStore));
  const { pages } = draft;
  if (pages.length === 0) return null;
  const ask = async () => {
    if (await confirmRemoval(pages.length, t)) await deleteTripPages(routeId, pages);
  };
  return (
    <ActionButton
      tone="danger"
      label={t('Futa kurasa hizi', 'Delete these pages')}
      disabled={isUploading}
      onPress={() => void ask()}
    />
  );
}
