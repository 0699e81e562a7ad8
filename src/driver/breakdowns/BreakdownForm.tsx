import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_RADIUS, PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { openWebPage } from '@/platform/links';
import { breakdownPhotos, deleteBreakdownPhoto } from '@/records/breakdowns/breakdownPhotos';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { NoticeInSight } from '@/ui/pages/Notice';

import { ChoiceRow } from '../ChoiceRow';
import { CoordinateFields } from '../device-location/CoordinateFields';
import { mapLink } from '../device-location/capturedLocation';
import type { BreakdownProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { KeptPicture } from '../KeptPicture';
import { RequestButton } from '../RequestButton';
import { formatTruckAndTrip } from '../trips/tripLabels';
import { FAULT_CATEGORIES, SAFETY_CONDITIONS } from './breakdownReport';
import type { BreakdownsViewModel } from './breakdownsViewModel';

interface BreakdownFormProps extends BreakdownProps {
  readonly viewModel: BreakdownsViewModel;
}

export function BreakdownForm({
  viewModel,
  truckId,
  truckPlate,
  tripId,
  tripNumber,
  isTripUnread,
}: BreakdownFormProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { draft, isDescribed, message, voiceNote, busy } = useStore(viewModel.store);
  return (
    <View role="group" aria-label="New report / Ripoti mpya" style={styles.card}>
      <View>
        {!isTripUnread && <Text style={styles.heading}>{formatTruckAndTrip(truckPlate, tripNumber, t)}</Text>}
        <Text style={styles.warning}>
          {t(
            'Kwanza simamisha lori mahali salama. Ripoti hii si ombi la pesa.',
            'First stop the truck in a safe place. This report is not a request for money.',
          )}
        </Text>
      </View>
      <ChoiceRow
        label={t('Aina ya hitilafu', 'Type of fault')}
        choices={FAULT_CATEGORIES}
        chosen={draft.category}
        onChoose={(category) => viewModel.type({ category })}
      />
      <FormTextField
        label={t('Nini kimeharibika?', 'Short description')}
        multiline
        value={draft.description}
        error={isDescribed ? '' : t('Andika kwa kifupi nini kimeharibika.', 'Enter a short description.')}
        onChangeText={(description) => viewModel.type({ description })}
      />
      <ChoiceRow
        label={t('Hali ya lori', 'Condition of the truck')}
        choices={SAFETY_CONDITIONS}
        chosen={draft.safety}
        onChoose={(safety) => viewModel.type({ safety })}
      />
      <Photos viewModel={viewModel} />
      <View>
        <ActionButton
          tone="plain"
          icon="mic"
          label="Add voice / Ongeza sauti"
          disabled={busy.has('voice note')}
          style={styles.big}
          onPress={() => void viewModel.chooseVoiceNote(t)}
        />
        {voiceNote !== '' && (
          <Text style={styles.muted}>
            {`${voiceNote} · ${t('Ofisi itapokea jina la faili tu, si sauti yenyewe.', 'The office receives only the file name, not the recording.')}`}
          </Text>
        )}
      </View>
      <Place viewModel={viewModel} />
      <FormTextField
        label="Landmark (optional) / Alama"
        value={draft.landmark}
        onChangeText={(landmark) => viewModel.type({ landmark })}
      />
      <ExpandableDetails label="Help / Details">
        <Text style={styles.muted}>
          {t(
            'Kwanza simamisha lori mahali salama. Ripoti ambayo hujaituma inabaki kwenye simu hii. Ofisi itaona mahali ulipo mara moja tu. Ukiongeza sauti, chagua faili la sauti. Ripoti hii si ombi la pesa.',
            'Stop safely first. Unsent text stays as a draft. Location is a one-time share, not live tracking. Voice must be a supported audio file. Sending this report does not create an expense or a payment.',
          )}
        </Text>
      </ExpandableDetails>
      <NoticeInSight message={message} />
      <RequestButton
        testID="driver-breakdown-submit"
        label="Send report / Tuma ripoti"
        sending={t('Inatuma…', 'Sending…')}
        busy={busy.has('send')}
        onPress={() => void viewModel.send(t, { truckId, tripId, isTripUnread })}
      />
    </View>
  );
}

function Photos({ viewModel }: { readonly viewModel: BreakdownsViewModel }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy } = useStore(viewModel.store);
  const photos = useStore(breakdownPhotos).photos.filter(({ place }) => place === viewModel.photoPlace);
  return (
    <View style={layout.part}>
      <ActionButton
        tone="plain"
        icon="camera"
        label="Add photo / Piga picha"
        busy={busy.has('camera')}
        style={styles.big}
        onPress={() => void viewModel.takePhoto(t)}
      />
      <Text style={styles.muted}>{t(`Picha ${photos.length}.`, `${photos.length} photo(s).`)}</Text>
      {photos.length > 0 && (
        <View style={layout.photos}>
          {photos.map((photo, index) => (
            <View key={photo.picture}>
              <KeptPicture picture={photo.picture} label={`Picha ${index + 1}`} style={layout.photo} />
              <ActionButton
                tone="quiet"
                label={t('Ondoa', 'Remove')}
                accessibilityLabel={`${t('Ondoa picha', 'Remove photo')} ${index + 1}`}
                onPress={() => void deleteBreakdownPhoto(photo)}
              />
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

function Place({ viewModel }: { readonly viewModel: BreakdownsViewModel }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { place, busy } = useStore(viewModel.store);
  const { location, latitude, longitude } = place;
  return (
    <View style={layout.part}>
      <ActionButton
        tone="plain"
        icon="location"
        label="Capture current location / Pata mahali"
        busy={busy.has('place')}
        style={styles.big}
        onPress={() => void viewModel.findPlace()}
      />
      {location ? (
        <View style={layout.found}>
          <Text style={styles.text}>{t('Mahali pamepatikana', 'GPS location captured')}</Text>
          <ActionButton
            tone="quiet"
            label="Open map / Fungua ramani"
            onPress={() => void openWebPage(mapLink(location))}
          />
        </View>
      ) : (
        <CoordinateFields
          latitude={latitude}
          longitude={longitude}
          onType={(part) => viewModel.store.setState({ place: { ...place, ...part } })}
        />
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  part: { gap: PREMIUM_SPACE.xs },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  photo: { width: 96, height: 96, borderRadius: PREMIUM_RADIUS.control },
  found: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
});
