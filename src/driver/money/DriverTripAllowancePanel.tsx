import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { capitalize } from '@/core/text/codeToWords';
import { useStyles } from '@/core/theme/useStyles';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { showChoiceDialog } from '@/platform/dialogs';
import type { ReceiveDestinationChoice } from '@/records/payouts/receiveDestination';
import { allowanceReasonLabel, moneyTzs, requestStatusLabel } from '@/records/requests/requestLabels';
import { Notice } from '@/ui/pages/Notice';
import { DriverReceiveDestination } from '@/ui/payouts/DriverReceiveDestination';
import { DriverRequestSummaryActions } from '@/ui/requests/DriverRequestSummaryActions';

import { DriverReadFailure } from '../DriverReadFailure';
import type { TripAllowanceProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { Waiting } from '../Waiting';
import { type AllowancesViewModel, allowanceRequestBusyKey, createAllowancesViewModel } from './allowancesViewModel';
import {
  type DriverMileageSnapshot,
  filterRequestsByKind,
  type MileageStage,
  translateMileageStage,
} from './mileageSnapshot';
import { OverstayLocationCard } from './OverstayLocationCard';

/** Lets the driver request mileage and overstay for the current trip. The server decides what can be requested. */
export function DriverTripAllowancePanel(props: TripAllowanceProps) {
  return <Allowances key={props.token} {...props} />;
}

function Allowances({ token, kind = 'all' }: TripAllowanceProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createAllowancesViewModel(token));
  useAutoReload(viewModel);
  const { snapshot, pressed, message } = useStore(viewModel.store);
  const [to, setTo] = useState<ReceiveDestinationChoice>(null);
  const { value } = snapshot;
  const buttons = [
    ...(value?.stages.map(({ id }) => allowanceRequestBusyKey('mileage', id)) ?? []),
    ...(value?.locations.map(({ id }) => allowanceRequestBusyKey('overstay', id)) ?? []),
  ];
  const stages = value?.hasTemplate ? value.stages : [];
  const askFor = (stage: MileageStage) => void viewModel.request('mileage', stage.id, to, t);
  return (
    <>
      {kind === 'all' && (
        <Text role="heading" style={styles.title}>
          Mileage and overstay / Mileage na overstay
        </Text>
      )}
      <DriverReadFailure
        read={snapshot}
        words={t('Hatukuweza kupata taarifa za mileage na overstay.', 'Mileage and overstay could not be loaded.')}
        onRetry={viewModel.load}
      />
      {value && kind !== 'overstay' && (
        <>
          {kind === 'all' && (
            <Text role="heading" style={styles.heading}>
              Request mileage / Omba mileage
            </Text>
          )}
          <Mileage viewModel={viewModel} stages={stages.filter(isDue)} onRequest={askFor} />
        </>
      )}
      <View style={styles.card}>
        <DriverReceiveDestination token={token} value={to} onChange={setTo} />
      </View>
      {snapshot.status === 'loading' && <Waiting />}
      {value && kind !== 'overstay' && (
        <>
          {stages.length === 0 && (
            <NothingToRequest
              label="Request mileage / Omba mileage"
              reason={allowanceReasonLabel(
                value.mileageAction,
                t('Safari hii haina mileage ya kuomba.', 'This trip has no mileage to request.'),
              )}
            />
          )}
          <Mileage viewModel={viewModel} stages={stages.filter((stage) => !isDue(stage))} onRequest={askFor} />
        </>
      )}
      {value && kind !== 'mileage' && (
        <Overstay
          viewModel={viewModel}
          snapshot={value}
          onRequest={(id) => void viewModel.request('overstay', id, to, t)}
        />
      )}
      {/* Shown here only if the pressed button is gone. Otherwise the result appears next to the button. */}
      {!buttons.includes(pressed) && <Notice message={message} />}
      {value && <Requests snapshot={value} kind={kind} />}
      <Text style={styles.muted}>
        {t(
          'Ukiomba mileage au overstay, hulipwi papo hapo. Ofisi inaidhinisha kwanza.',
          'Requesting mileage or overstay does not pay anyone.',
        )}
      </Text>
      {value && <TripFacts snapshot={value} />}
    </>
  );
}

function isDue({ action }: MileageStage): boolean {
  return action.canRequest;
}

interface PartProps {
  readonly snapshot: DriverMileageSnapshot;
}

function TripFacts({ snapshot: { trip, truck, driver } }: PartProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  if (!trip && !truck && !driver) return null;
  return (
    <View>
      <Text style={styles.text}>{`${t('Safari', 'Trip')}: ${trip || '—'}`}</Text>
      <Text style={styles.text}>{`${t('Lori', 'Truck')}: ${truck || '—'}`}</Text>
      <Text style={styles.text}>{`${t('Dereva', 'Driver')}: ${driver || '—'}`}</Text>
    </View>
  );
}

interface MileageProps {
  readonly viewModel: AllowancesViewModel;
  readonly stages: readonly MileageStage[];
  onRequest(stage: MileageStage): void;
}

function Mileage({ viewModel, stages, onRequest }: MileageProps) {
  const { t, lang } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy, pressed, message } = useStore(viewModel.store);
  const confirm = async (stage: MileageStage) => {
    const isSure = await showChoiceDialog(
      t('Thibitisha ombi', 'Confirm request'),
      `${translateMileageStage(stage, t).display} · ${moneyTzs(stage.amount)}`,
      [
        { label: t('Ghairi', 'Cancel'), value: false, tone: 'cancel' },
        { label: t('Tuma', 'Send'), value: true },
      ],
    );
    if (isSure) onRequest(stage);
  };
  return (
    <>
      {stages.map((stage) => {
        const { display, reason } = translateMileageStage(stage, t);
        return (
          <View key={stage.id} role="group" aria-label={display} style={styles.card}>
            <View>
              <Text style={styles.heading}>{`${capitalize(display)} · ${stage.name}`}</Text>
              <Text
                style={styles.text}
              >{`${t('Kiasi kinachoruhusiwa', 'Allowed amount')} ${moneyTzs(stage.amount)}`}</Text>
              {stage.display !== stage.status && (
                <Text style={styles.text}>{requestStatusLabel(stage.status, lang)}</Text>
              )}
            </View>
            <RequestButton
              label="Omba mileage"
              busy={[...busy.values()].includes(allowanceRequestBusyKey('mileage', stage.id))}
              disabled={!stage.action.canRequest || busy.size > 0}
              onPress={() => void confirm(stage)}
            />
            {pressed === allowanceRequestBusyKey('mileage', stage.id) && <Notice message={message} />}
            {reason !== '' && <Text style={styles.muted}>{reason}</Text>}
          </View>
        );
      })}
    </>
  );
}

interface OverstayProps extends PartProps {
  readonly viewModel: AllowancesViewModel;
  onRequest(locationId: string): void;
}

function Overstay({ viewModel, snapshot, onRequest }: OverstayProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy, pressed, message } = useStore(viewModel.store);
  return (
    <>
      <Text role="heading" style={styles.heading}>
        Request overstay / Omba overstay
      </Text>
      {snapshot.locations.length === 0 && (
        <NothingToRequest
          label="Request overstay / Omba overstay"
          reason={allowanceReasonLabel(
            snapshot.overstayAction,
            t('Safari hii haina overstay ya kuomba.', 'This trip has no overstay to request.'),
          )}
        />
      )}
      {snapshot.locations.map((location) => (
        <OverstayLocationCard
          key={location.id}
          location={location}
          busy={[...busy.values()].includes(allowanceRequestBusyKey('overstay', location.id))}
          disabled={busy.size > 0}
          message={pressed === allowanceRequestBusyKey('overstay', location.id) ? message : NO_MESSAGE}
          onRequest={() => onRequest(location.id)}
        />
      ))}
    </>
  );
}

function NothingToRequest({ label, reason }: { readonly label: string; readonly reason: string }) {
  const styles = useStyles(buildDriverStyles);
  return (
    <View style={styles.card}>
      <RequestButton label={label} disabled onPress={() => {}} />
      <Text style={styles.muted}>{reason}</Text>
    </View>
  );
}

function Requests({ snapshot, kind }: PartProps & Required<Pick<TripAllowanceProps, 'kind'>>) {
  const { t, lang } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const requests = filterRequestsByKind(snapshot, kind);
  return (
    <>
      <Text role="heading" style={styles.heading}>
        My requests / Maombi yangu
      </Text>
      {requests.length === 0 && (
        <Text style={styles.muted}>
          {t(
            'Bado hujaomba mileage wala overstay kwenye safari hii.',
            'No mileage or overstay request on this trip yet.',
          )}
        </Text>
      )}
      {requests.map((request) => (
        <View key={`${request.kind} ${request.id}`} style={styles.card}>
          <View>
            <Text
              style={styles.heading}
            >{`${capitalize(request.kind || t('ombi', 'request'))} · ${request.name}`}</Text>
            <Text
              style={styles.text}
            >{`${moneyTzs(request.amount)} · ${requestStatusLabel(request.status, lang)}`}</Text>
            {request.reason !== '' && <Text style={styles.text}>{`Sababu: ${request.reason}`}</Text>}
          </View>
          <DriverRequestSummaryActions row={request.source} category="mileage_overstay" />
        </View>
      ))}
    </>
  );
}
