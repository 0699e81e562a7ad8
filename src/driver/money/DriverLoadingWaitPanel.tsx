import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { type ReceiveDestinationChoice, receiveDestinationReady } from '@/records/payouts/receiveDestination';
import { moneyTzs, requestStatusLabel } from '@/records/requests/requestLabels';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { DriverReceiveDestination } from '@/ui/payouts/DriverReceiveDestination';
import { DriverRequestSummaryActions } from '@/ui/requests/DriverRequestSummaryActions';

import { DriverReadFailure } from '../DriverReadFailure';
import type { LoadingWaitProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { formatTruckAndTrip } from '../trips/tripLabels';
import { Waiting } from '../Waiting';
import { receivingAccountRequiredMessage } from './allowancesViewModel';
import {
  buildLoadingWaitSummary,
  countWaitDays,
  type DriverLoadingWaitSnapshot,
  findInvalidWaitFields,
  formatWaitPreview,
  type WaitLocation,
  type WaitRequest,
} from './loadingWait';
import { createLoadingWaitViewModel, type LoadingWaitViewModel } from './loadingWaitViewModel';

/** Lets a driver request the daily allowance for waiting to load. Overstay is a different allowance. */
export function DriverLoadingWaitPanel(props: LoadingWaitProps) {
  return <LoadingWait key={props.token} {...props} />;
}

function LoadingWait({ token, driverName = 'Driver' }: LoadingWaitProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createLoadingWaitViewModel(token));
  useAutoReload(viewModel);
  const { snapshot, message, busy, form } = useStore(viewModel.store);
  const [to, setTo] = useState<ReceiveDestinationChoice>(null);
  const { value } = snapshot;
  const send = async () => {
    const { place, from: first, to: last } = findInvalidWaitFields(form, value?.locations ?? []);
    if (place || first || last) {
      viewModel.store.setState({ isChecked: true, message: NO_MESSAGE });
      focusFirstInvalidField();
      return;
    }
    if (!receiveDestinationReady(to)) {
      viewModel.store.setState({ message: { text: receivingAccountRequiredMessage(t), isError: true } });
      return;
    }
    await viewModel.request(to, t);
  };
  return (
    <>
      <View>
        <Text role="heading" style={styles.heading}>
          Waiting for loading / Posho ya kusubiri kupakia
        </Text>
        <Text style={styles.muted}>
          {t(
            'Hii si overstay. Ofisi ndiyo inayopanga kiasi cha siku, na inaidhinisha ombi kabla ya kulipa.',
            'This is not overstay. The office sets the daily rate, and approves your request before it pays.',
          )}
        </Text>
      </View>
      <DriverReadFailure
        read={snapshot}
        words={t('Hatukuweza kupata taarifa za posho ya kusubiri kupakia.', 'Loading waiting could not be loaded.')}
        onRetry={viewModel.load}
      />
      {snapshot.status === 'loading' && <Waiting />}
      {value && <Places viewModel={viewModel} snapshot={value} />}
      <Days viewModel={viewModel} locations={value?.locations ?? []} />
      <View style={styles.card}>
        <DriverReceiveDestination token={token} value={to} onChange={setTo} />
      </View>
      <Notice message={message} />
      <RequestButton
        label="Request waiting allowance / Omba posho"
        sending={t('Inatuma…', 'Requesting…')}
        busy={busy.size > 0}
        onPress={() => void send()}
      />
      {value && <Requests requests={value.requests} driverName={driverName} />}
    </>
  );
}

/** The office's English words for how days are counted. Not shown in Swahili. */
function ruleWords({ countRule }: WaitLocation, t: (sw: string, en: string) => string): string {
  return t('', ` · ${countRule || 'rule not set'}`);
}

interface PlacesProps {
  readonly viewModel: LoadingWaitViewModel;
  readonly snapshot: DriverLoadingWaitSnapshot;
}

function Places({ viewModel, snapshot }: PlacesProps) {
  const { t } = useDriverLanguage();
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildDriverStyles);
  const { form, isChecked } = useStore(viewModel.store);
  const { locations, assignments, truckPlate, tripNumber } = snapshot;
  /** Id of the chosen assignment if it is for this place, otherwise empty. */
  const assignedThere = (place: string) =>
    assignments.find(({ id, locationId }) => id === form.assignmentId && locationId === place)?.id ?? '';
  return (
    <>
      <Text style={styles.text}>{formatTruckAndTrip(truckPlate, tripNumber, t)}</Text>
      {locations.length === 0 && (
        <Text style={styles.text}>
          {t(
            'Ofisi bado haijaweka mahali pa kusubiri kupakia.',
            'Office has not configured a loading-wait location yet.',
          )}
        </Text>
      )}
      {locations.map((location) => (
        <Pressable
          key={location.id}
          role="button"
          aria-label={location.name}
          {...selectedAriaProps(location.id === form.locationId)}
          onPress={() => viewModel.fill({ locationId: location.id, assignmentId: assignedThere(location.id) })}
          style={({ pressed }) => [
            styles.card,
            location.id === form.locationId && page.chosen,
            pressed && styles.pressed,
          ]}
        >
          <View>
            <Text
              style={styles.heading}
            >{`${location.name}${location.isReady ? '' : t(' · bado hapajawekwa', ' · not configured')}`}</Text>
            <Text style={styles.text}>
              {`${location.dailyRate === null ? t('Kiasi bado', 'No rate yet') : moneyTzs(location.dailyRate)} ${t('kwa siku', '/ day')}${ruleWords(location, t)}`}
            </Text>
          </View>
        </Pressable>
      ))}
      <FieldError
        message={
          isChecked && findInvalidWaitFields(form, locations).place
            ? t('Chagua mahali unaposubiri kupakia.', 'Choose where you are waiting to load.')
            : ''
        }
      />
      {assignments.length > 0 && (
        <View style={page.row}>
          {assignments.map(({ id, locationId, locationName }) => (
            <ChoiceChip
              key={id}
              label={`${t('Umepangiwa', 'Assignment')} ${locationName}${id === form.assignmentId ? t(' · umechagua', ' · selected') : ''}`}
              selected={id === form.assignmentId}
              onPress={() => viewModel.fill({ assignmentId: id, locationId })}
            />
          ))}
        </View>
      )}
    </>
  );
}

interface DaysProps {
  readonly viewModel: LoadingWaitViewModel;
  readonly locations: readonly WaitLocation[];
}

function Days({ viewModel, locations }: DaysProps) {
  const { t } = useDriverLanguage();
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildDriverStyles);
  const { form, isChecked } = useStore(viewModel.store);
  const lacks = findInvalidWaitFields(form, locations);
  const shown = locations.find(({ id }) => id === form.locationId) ?? locations.find(({ isReady }) => isReady);
  return (
    <View style={styles.card}>
      <View style={page.fields}>
        <View style={page.field}>
          <DatePickField
            label={t('Kuanzia tarehe', 'From date')}
            emptyLabel={t('Chagua tarehe', 'Choose a date')}
            error={
              isChecked && lacks.from
                ? t('Chagua tarehe uliyoanza kusubiri.', 'Choose the date you started waiting.')
                : ''
            }
            value={form.from}
            onChange={(from) => viewModel.fill({ from })}
          />
        </View>
        <View style={page.field}>
          <DatePickField
            label={t('Hadi tarehe', 'To date')}
            emptyLabel={t('Chagua tarehe', 'Choose a date')}
            error={
              isChecked && lacks.to
                ? t(
                    'Chagua tarehe ya mwisho. Isiwe kabla ya tarehe ya kwanza.',
                    "Choose the last date. It can't be before the first date.",
                  )
                : ''
            }
            value={form.to}
            onChange={(to) => viewModel.fill({ to })}
          />
        </View>
      </View>
      <Text style={styles.text}>{formatWaitPreview(shown, countWaitDays(form.from, form.to), t)}</Text>
      <FormTextField
        label={t('Maelezo (si lazima)', 'Optional note')}
        value={form.note}
        onChangeText={(note) => viewModel.fill({ note })}
      />
    </View>
  );
}

function Requests({
  requests,
  driverName,
}: {
  readonly requests: readonly WaitRequest[];
  readonly driverName: string;
}) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [openId, setOpenId] = useState('');
  return (
    <>
      <Text role="heading" style={styles.heading}>
        My requests / Maombi yangu
      </Text>
      {requests.map((request) => {
        const isOpen = request.id === openId;
        return (
          <View key={request.id} style={styles.card}>
            <Pressable role="button" aria-expanded={isOpen} onPress={() => setOpenId(isOpen ? '' : request.id)}>
              <RequestFacts request={request} />
              {!isOpen && (
                <Text style={styles.muted}>
                  {t('Fungua ili kupakua au kushiriki', 'Open details for Save image / PDF / Share')}
                </Text>
              )}
            </Pressable>
            {isOpen && (
              <>
                <Text style={styles.text}>{`${t('Utapokea kupitia', 'Receive')}: ${request.account || '—'}`}</Text>
                <DriverRequestSummaryActions
                  row={buildLoadingWaitSummary(request, driverName)}
                  category="loading_wait"
                />
              </>
            )}
          </View>
        );
      })}
    </>
  );
}

function RequestFacts({ request }: { readonly request: WaitRequest }) {
  const { t, lang } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { location, from, to, days, status, needsReview, source } = request;
  const amounts = [
    `${t('Umeomba', 'Requested')} ${moneyTzs(source.requested_amount)}`,
    `${t('Zimeidhinishwa', 'Approved')} ${moneyTzs(source.approved_amount)}`,
    `${t('Zimelipwa', 'Paid')} ${moneyTzs(source.paid_amount)}`,
    `${t('Zimebaki', 'Remaining')} ${moneyTzs(source.remaining_amount)}`,
  ];
  return (
    <>
      <Text style={styles.heading}>{`${location} · ${from} → ${to} · ${t(`siku ${days}`, `${days} day(s)`)}`}</Text>
      <Text style={styles.text}>{amounts.join(' · ')}</Text>
      <Text style={styles.text}>
        {`${requestStatusLabel(status, lang)}${needsReview ? t(' · ofisi inaangalia (GPS haikupatikana)', ' · office review (GPS unavailable)') : ''}`}
      </Text>
    </>
  );
}
