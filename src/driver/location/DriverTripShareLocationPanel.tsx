import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { TextPair } from '@/core/language/driverTexts';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { openAppSettings, openWebPage } from '@/platform/links';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { Notice } from '@/ui/pages/Notice';

import { DriverReadFailure } from '../DriverReadFailure';
import { CoordinateFields } from '../device-location/CoordinateFields';
import { type LocationFailure, locationFailureCopy, mapLink } from '../device-location/capturedLocation';
import type { ShareLocationProps } from '../driverPanels';
import { buildDriverStyles, DRIVER_BUTTON_HEIGHT } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { formatTruckAndTrip } from '../trips/tripLabels';
import { formatLocationName, formatLocationSource } from './locationShare';
import type { ShareLocationState } from './shareLocationInternals';
import { createShareLocationViewModel, type ShareLocationViewModel } from './shareLocationViewModel';

const LocationPinPreview = createLazyComponent(async () => (await import('./LocationPinPreview')).LocationPinPreview);

const TITLE = 'Share location / Shiriki mahali';
const LOOKING = 'Getting your location… / Inatafuta mahali pako…';

/** Lets the driver send the truck's position to the office once. */
export function DriverTripShareLocationPanel(props: ShareLocationProps) {
  const { token, truckId, tripId } = props;
  return <ShareLocation key={[token, truckId, tripId].join(' ')} {...props} />;
}

function ShareLocation(props: ShareLocationProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createShareLocationViewModel(props));
  useAutoReload(viewModel);
  const { shares } = useStore(viewModel.store);
  const [isOpen, setOpen] = useState(props.startOpen === true);
  if (!isOpen) {
    return <ActionButton tone="plain" label={TITLE} style={styles.big} onPress={() => setOpen(true)} />;
  }
  return (
    <FormScrollView contentContainerStyle={styles.column}>
      <ShareForm viewModel={viewModel} {...props} />
      <DriverReadFailure
        read={shares}
        words={t('Hatukuweza kupata location ulizotuma awali.', "Couldn't load the locations you sent earlier.")}
        onRetry={viewModel.load}
      />
      <ShownInParts
        items={shares.value ?? []}
        renderItem={({ id, title, mapUrl }) => (
          <View key={id} style={styles.card}>
            <View>
              <Text style={styles.heading}>{title}</Text>
              <Text style={styles.muted}>
                {t('Imetumwa mara moja. Hufuatiliwi.', 'One-time share. Not live tracking.')}
              </Text>
            </View>
            {mapUrl !== '' && (
              <ActionButton
                tone="quiet"
                label={t('Fungua ramani', 'Open map')}
                onPress={() => void openWebPage(mapUrl)}
              />
            )}
          </View>
        )}
        more={t('Onyesha zaidi', 'Show more')}
      />
    </FormScrollView>
  );
}

interface ShareFormProps extends ShareLocationProps {
  readonly viewModel: ShareLocationViewModel;
}

function ShareForm({ viewModel, truckId, truckPlate, tripNumber }: ShareFormProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const state = useStore(viewModel.store);
  const { location, landmark, recipients, sendState, isCapturing, isPicking, failure, message } = state;
  const open = useEffectEvent(() => viewModel.open(t));
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each view model
  useEffect(() => void open(), [viewModel]);
  return (
    <>
      <View>
        <Text role="heading" style={styles.title}>
          {TITLE}
        </Text>
        <Text style={styles.muted}>
          {t(
            'Ofisi na mwenye lori wataona mahali ulipo mara moja tu. Hufuatiliwi. Hii si ripoti ya hitilafu.',
            'One-time pin to the office and this truck’s owner. Not live tracking. Does not create a breakdown.',
          )}
        </Text>
        <Text style={styles.text}>{formatTruckAndTrip(truckPlate, tripNumber, t)}</Text>
      </View>
      {location ? (
        <Pin viewModel={viewModel} />
      ) : (
        <Text role="status" style={styles.text}>
          {isCapturing
            ? LOOKING
            : t(
                'Bado hatujapata mahali ulipo, kwa hiyo huwezi kutuma.',
                'Location is not captured yet. Send stays off.',
              )}
        </Text>
      )}
      {failure && <CaptureFailure reason={failure} onRetry={() => viewModel.capture(t)} />}
      <ActionButton
        tone="plain"
        icon="locate"
        label={isCapturing ? LOOKING : 'Use my location / Tumia mahali nilipo'}
        accessibilityLabel="Use my location"
        disabled={isCapturing}
        style={styles.big}
        onPress={() => void viewModel.capture(t)}
      />
      <ActionButton
        tone="plain"
        icon="map"
        label={isPicking ? t('Ficha ramani', 'Hide map picker') : 'Choose on map / Chagua kwenye ramani'}
        style={styles.big}
        onPress={() => viewModel.store.setState({ isPicking: !isPicking })}
      />
      {isPicking && (
        <LocationPinPreview
          latitude={location?.latitude}
          longitude={location?.longitude}
          onPick={(latitude, longitude) => viewModel.pick(latitude, longitude, t)}
        />
      )}
      <FormTextField
        label="Landmark (optional) / Alama (si lazima)"
        value={landmark}
        onChangeText={viewModel.nameLandmark}
      />
      <ExpandableDetails label="Advanced / Zaidi">
        <TypedPlace viewModel={viewModel} />
      </ExpandableDetails>
      <Text style={styles.text}>
        {`${t('Watakaopokea', 'Who will receive it')}: ${recipients || t('Ofisi na mwenye lori hili', 'Authorised office users and this truck’s owner')}`}
      </Text>
      {state.isStale && (
        <Text style={styles.warning}>
          {t('Haijatumwa. Tafuta tena mahali ulipo sasa.', 'Draft has not been sent. Capture a fresh location.')}
        </Text>
      )}
      {!failure && <Notice message={message} />}
      {!truckId && <Text style={styles.error}>{t('Hujapangiwa lori. Piga simu ofisini.', 'No assigned truck.')}</Text>}
      <RequestButton
        testID="driver-location-submit"
        name="Send location"
        label={t(...SEND_LABELS[sendState])}
        sending={t('Inatuma…', 'Sending…')}
        busy={sendState === 'sending'}
        disabled={!truckId || !location || sendState === 'sent' || isCapturing}
        onPress={() => void viewModel.send(t)}
      />
    </>
  );
}

const SEND_LABELS: Readonly<Record<ShareLocationState['sendState'], TextPair>> = {
  idle: ['Tuma mahali', 'Send location / Tuma mahali'],
  sending: ['Inatuma…', 'Sending…'],
  sent: ['Imetumwa', 'Sent'],
  failed: ['Haikufika. Tuma tena', 'Failed — Retry / Tuma tena'],
};

interface PartProps {
  readonly viewModel: ShareLocationViewModel;
}

function Pin({ viewModel }: PartProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { location, landmark, placeName } = useStore(viewModel.store);
  if (!location) return null;
  return (
    <View role="group" aria-label="Pin" style={styles.card}>
      <View>
        <Text style={styles.heading}>{formatLocationName(location, placeName, landmark, t)}</Text>
        <Text style={styles.muted}>{formatLocationSource(location, t)}</Text>
        {!placeName && (
          <Text style={styles.muted}>
            {t(
              'Hatujui jina la mahali hapa, lakini location yako imehifadhiwa. Ukiweza, andika kitu kinachojulikana kilicho karibu, mfano sheli.',
              'Place name unavailable. The pin is kept. Add a landmark if you can.',
            )}
          </Text>
        )}
      </View>
      <LocationPinPreview latitude={location.latitude} longitude={location.longitude} />
      <ActionButton tone="quiet" label="Open map / Fungua ramani" onPress={() => void openWebPage(mapLink(location))} />
    </View>
  );
}

function CaptureFailure({ reason, onRetry }: { readonly reason: LocationFailure; onRetry(): Promise<void> }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { message, action, actionLabel } = locationFailureCopy(reason);
  const [hasNoSettings, setNoSettings] = useState(false);
  const press = async () => {
    if (action === 'retry') await onRetry();
    else setNoSettings(!(await openAppSettings()));
  };
  return (
    <View style={styles.card}>
      <Text role="alert" style={styles.warning}>
        {message}
      </Text>
      {hasNoSettings && (
        <Text style={styles.text}>
          {t(
            'Ruhusu mahali (location) kwenye Settings za browser yako, kisha jaribu tena.',
            'Allow location in your browser settings, then try again.',
          )}
        </Text>
      )}
      <ActionButton tone="plain" label={actionLabel} style={styles.big} onPress={() => void press()} />
    </View>
  );
}

function TypedPlace({ viewModel }: PartProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { latitude, longitude } = useStore(viewModel.store);
  return (
    <View style={layout.part}>
      <Text style={styles.muted}>
        {t(
          'Huhitaji namba hizi. Zitumie tu kama GPS na ramani hazifanyi kazi.',
          'Drivers do not need coordinates. Use this only if GPS and the map cannot be used.',
        )}
      </Text>
      <CoordinateFields latitude={latitude} longitude={longitude} onType={viewModel.store.setState} />
      <ActionButton
        tone="plain"
        label={t('Tumia namba hizi', 'Use typed location')}
        style={{ minHeight: DRIVER_BUTTON_HEIGHT }}
        onPress={() => viewModel.takeTyped(t)}
      />
    </View>
  );
}

const layout = StyleSheet.create({
  part: { gap: PREMIUM_SPACE.sm },
});
