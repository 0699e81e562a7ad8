import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { DriverText } from '@/core/language/driverTexts';
import { driverRequestStatusLabel } from '@/core/language/driverTexts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { documentCamera } from '@/platform/documentCamera';
import { DIESEL_REQUEST_DOCUMENT_TYPE, dieselSharePayload } from '@/records/requests/dieselDocument';
import { requestSummaryExportError } from '@/reports/requests/requestSummaryExportError';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { reportWriters } from '@/ui/lazy/reportWriters';
import { Notice } from '@/ui/pages/Notice';

import { DriverReadFailure } from '../DriverReadFailure';
import type { DieselRequestProps } from '../driverPanels';
import { buildDriverStyles, DRIVER_BUTTON_HEIGHT } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { formatTruckAndTrip } from '../trips/tripLabels';
import {
  createDieselRequestViewModel,
  type DieselRequestViewModel,
  openRouteRequiredMessage,
} from './dieselRequestViewModel';
import { dieselNumberError, isDieselFieldMissing } from './dieselState';

const TITLE = 'Request diesel / Omba diesel';

/** Lets the driver request diesel for an open route. Each route has its own draft. */
export function DriverDieselRequestPanel(props: DieselRequestProps) {
  const { token, tripId, routeId, truckId } = props;
  return <DieselRequest key={[token, tripId, routeId, truckId].join(' ')} {...props} />;
}

function DieselRequest(props: DieselRequestProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createDieselRequestViewModel(props));
  useAutoReload(viewModel);
  useEffect(() => void viewModel.restore(), [viewModel]);
  const { snapshot, error } = useStore(viewModel.store);
  const { value } = snapshot;
  if (!props.routeOpen || !props.routeId) {
    return (
      <View>
        <Text role="heading" style={styles.heading}>
          {TITLE}
        </Text>
        <Text style={styles.text}>{openRouteRequiredMessage(t)}</Text>
      </View>
    );
  }
  const known = {
    truckPlate: value?.truckPlate || props.truckPlate,
    tripNumber: value?.tripNumber || props.tripNumber,
    routeLabel: value?.routeLabel || props.routeLabel,
  };
  return (
    <>
      <View>
        <Text role="heading" style={styles.heading}>
          {TITLE}
        </Text>
        <Text style={styles.text}>{formatTruckAndTrip(known.truckPlate, known.tripNumber, t)}</Text>
        <Text style={styles.text}>{`${t('Njia', 'Route')} ${known.routeLabel || '—'}`}</Text>
        {value && <Text style={styles.text}>{allowanceLine(value.allowance, t)}</Text>}
      </View>
      <Text style={styles.warning}>
        {t('Hili ni ombi tu. Si uthibitisho kwamba diesel imeidhinishwa au imetolewa.', DIESEL_REQUEST_DOCUMENT_TYPE)}
      </Text>
      <DriverReadFailure
        read={snapshot}
        words={t('Hatukuweza kufungua ukurasa wa diesel.', 'Diesel request could not be loaded.')}
        onRetry={viewModel.load}
      />
      {value?.unresolved && <OpenRequest request={value.unresolved} />}
      <DieselForm viewModel={viewModel} />
      <Notice message={{ text: error, isError: true }} />
      <SendButton viewModel={viewModel} />
      <Exports viewModel={viewModel} known={{ ...known, driverName: props.driverName }} />
    </>
  );
}

function litres(record: JsonRecord, name: string): string {
  return `${fieldText(record[name]) || '—'} L`;
}

function allowanceLine(allowance: JsonRecord | null, t: DriverText): string {
  if (!allowance) {
    return t(
      'Ofisi bado haijaidhinisha lita za diesel za njia hii, kwa hiyo lita zilizopangwa hazionekani.',
      'No approved fuel allowance is stored for this route, so planned litres are not shown.',
    );
  }
  return [
    `${t('Zilizopangwa', 'Planned')} ${litres(allowance, 'plannedLitres')}`,
    `${t('Zilizotolewa', 'Issued')} ${litres(allowance, 'issuedLitres')}`,
    `${t('Zimebaki', 'Remaining')} ${litres(allowance, 'remainingLitres')}`,
  ].join(' · ');
}

function OpenRequest({ request }: { readonly request: JsonRecord }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const status = driverRequestStatusLabel(fieldText(request.status)).sw;
  const suggested = litres(request, 'suggestedLitres');
  const approved = fieldText(request.approvedLitres) ? litres(request, 'approvedLitres') : t('bado', 'not yet');
  return (
    <View style={styles.card}>
      <View>
        <Text style={styles.heading}>
          {t(
            `Ombi linaloendelea · ${status} · ${suggested}`,
            `Open request · ${fieldText(request.status)} · ${suggested} suggested`,
          )}
        </Text>
        <Text style={styles.text}>
          {[
            `${t('Zilizoidhinishwa', 'Approved')} ${approved}`,
            `${t('Zilizotolewa', 'Issued')} ${litres(request, 'issuedLitres')}`,
            `${t('Zimebaki', 'Remaining')} ${litres(request, 'remainingLitres')}`,
          ].join(' · ')}
        </Text>
        <Text style={styles.text}>
          {t('Ukiomba tena, eleza sababu kwa kifupi.', 'Another request needs a short explanation.')}
        </Text>
      </View>
    </View>
  );
}

function DieselForm({ viewModel }: { readonly viewModel: DieselRequestViewModel }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const state = useStore(viewModel.store);
  const { draft, photoName, snapshot } = state;
  const [guard, isTaking] = useActionGuard();
  const takePhoto = () =>
    guard(async () => {
      try {
        if (!(await documentCamera.requestAccess('camera'))) throw new Error('No right to use the camera.');
        const photo = await documentCamera.takePicture('camera', 'diesel-photo.jpg');
        if (photo) viewModel.store.setState({ photoName: photo.name });
      } catch {
        viewModel.store.setState({
          error: t(
            'Hatukuweza kufungua kamera. Unaweza kutuma ombi bila picha.',
            "Couldn't open the camera. You can send the request without a photo.",
          ),
        });
      }
    });
  return (
    <View style={styles.card}>
      <FormTextField
        label={t('Lita unazohitaji', 'Suggested litres required')}
        error={
          isDieselFieldMissing(state, 'litres')
            ? t('Andika lita unazohitaji.', 'Enter how many litres you need.')
            : dieselNumberError(state, 'litres')
        }
        number="quantity"
        value={draft.litres}
        onChangeText={(text) => viewModel.type({ litres: text })}
      />
      <FormTextField
        label={t('Sababu, au unakoelekea', 'Reason or next destination')}
        error={
          isDieselFieldMissing(state, 'reason')
            ? t('Andika sababu, au unakoelekea.', 'Enter the reason, or where you are going next.')
            : ''
        }
        value={draft.reason}
        onChangeText={(reason) => viewModel.type({ reason })}
      />
      <FormTextField
        label={t('Kilomita kwenye dashibodi (si lazima)', 'Current odometer (optional)')}
        error={dieselNumberError(state, 'odometer')}
        number="amount"
        value={draft.odometer}
        onChangeText={(odometer) => viewModel.type({ odometer })}
      />
      <FormTextField
        label={t('Lita zilizobaki kwenye tanki (si lazima)', 'Estimated fuel remaining L (optional)')}
        error={dieselNumberError(state, 'remaining')}
        number="quantity"
        value={draft.remaining}
        onChangeText={(remaining) => viewModel.type({ remaining })}
      />
      {snapshot.value?.unresolved && (
        <FormTextField
          label={t('Kwa nini unaomba tena', 'Why another request is needed')}
          error={
            isDieselFieldMissing(state, 'additional')
              ? t(
                  'Tayari una ombi linaloendelea. Andika kwa nini unaomba tena.',
                  'You already have an open request. Enter why you are requesting again.',
                )
              : ''
          }
          value={draft.additional}
          onChangeText={(additional) => viewModel.type({ additional })}
        />
      )}
      <ActionButton
        tone="plain"
        icon="camera"
        label={photoName ? `${t('Picha', 'Photo')} ${photoName}` : 'Optional photo / Piga picha'}
        busy={isTaking}
        style={layout.big}
        onPress={() => void takePhoto()}
      />
      <Text style={styles.muted}>
        {t(
          'Ofisi itapokea jina la picha tu, si picha yenyewe.',
          'The office receives only the photo name, not the photo.',
        )}
      </Text>
    </View>
  );
}

function SendButton({ viewModel }: { readonly viewModel: DieselRequestViewModel }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { sendState, busy } = useStore(viewModel.store);
  const { en, sw } =
    sendState === 'unclear' ? { en: 'Not confirmed', sw: 'Haijathibitishwa' } : driverRequestStatusLabel(sendState);
  const isRetry = sendState === 'failed' || sendState === 'unclear';
  return (
    <>
      <Text role="status" style={styles.text}>
        {t(sw, en)}
      </Text>
      <RequestButton
        testID="driver-diesel-submit"
        name="Tuma ombi"
        label={isRetry ? 'Jaribu tena / Retry' : 'Tuma ombi'}
        busy={sendState === 'sending'}
        disabled={busy.size > 0}
        onPress={() => void viewModel.send(t)}
      />
    </>
  );
}

interface ExportsProps {
  readonly viewModel: DieselRequestViewModel;
  readonly known: JsonRecord;
}

const EXPORTS = [
  { sw: 'Pakua PDF', en: 'Download PDF', isPicture: false },
  { sw: 'Hifadhi picha', en: 'Save image', isPicture: true },
  { sw: 'Shiriki', en: 'Share', isPicture: false },
] as const;

/** Exports the open request, or the typed values if there is none. */
function Exports({ viewModel, known }: ExportsProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy } = useStore(viewModel.store);
  const write = async (isPicture: boolean): Promise<undefined> => {
    const { snapshot, draft } = viewModel.store.getState();
    const typed = {
      ...known,
      status: 'requested',
      suggestedLitres: parseAmountInput(draft.litres) || 0,
      reason: draft.reason,
      reference: 'draft',
    };
    const { title, sections, fileBase } = dieselSharePayload(snapshot.value?.unresolved ?? typed);
    const writers = await reportWriters.load();
    const [{ heading }] = sections;
    if (isPicture) await writers.shareNumberedReportPictures(heading, sections, fileBase, { shareTarget: 'default' });
    else await writers.shareReportPdf(title, sections, fileBase, { readablePrint: true, shareTarget: 'default' });
  };
  const run = (isPicture: boolean) =>
    viewModel.runAction(
      'export',
      () => write(isPicture),
      (error) =>
        requestSummaryExportError(
          error,
          t(
            'Hatukuweza kutengeneza faili. Ombi lako halijapotea. Jaribu tena.',
            'Export failed. The request was kept.',
          ),
        ),
    );
  return (
    <View style={layout.exports}>
      <View style={layout.buttons}>
        {EXPORTS.map(({ sw, en, isPicture }) => (
          <ExportButton key={en} label={t(sw, en)} busy={busy.has('export')} onPress={() => void run(isPicture)} />
        ))}
      </View>
      <Text style={styles.muted}>
        {t(
          'Ukipakua au kushiriki faili, hutumi ombi lingine, hununui diesel wala hutumi pesa.',
          'View / PDF / image / Share do not submit another request, change status, buy fuel or send money.',
        )}
      </Text>
    </View>
  );
}

const layout = StyleSheet.create({
  big: { minHeight: DRIVER_BUTTON_HEIGHT },
  exports: { gap: PREMIUM_SPACE.sm, marginTop: PREMIUM_SPACE.lg },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});
