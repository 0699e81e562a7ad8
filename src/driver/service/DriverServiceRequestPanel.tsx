import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { joinFilled } from '@/core/json/recordFields';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { driverRequestStatusLabel } from '@/core/language/driverTexts';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { requestSummaryExportError } from '@/reports/requests/requestSummaryExportError';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { reportWriters } from '@/ui/lazy/reportWriters';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { Notice } from '@/ui/pages/Notice';
import { StillTrying } from '@/ui/pages/StillTrying';

import { ChoiceRow } from '../ChoiceRow';
import { DriverReadFailure } from '../DriverReadFailure';
import { DriverRow } from '../DriverRow';
import type { ServiceRequestProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { formatTruckAndTrip } from '../trips/tripLabels';
import { Waiting } from '../Waiting';
import { buildServiceChecklist, SERVICE_CHECKLIST_EXPORT_NOTE } from './buildServiceChecklist';
import { createDriverServiceViewModel, type DriverServiceViewModel } from './driverServiceViewModel';
import { ServiceJobCard } from './ServiceJobCard';
import {
  type FleetServiceRequest,
  isServiceRequestSubmitted,
  readServiceRequest,
  SERVICE_URGENCIES,
} from './serviceRequest';

/** Lets the driver list jobs for the truck's next service, send the list once, and tick finished jobs. */
export function DriverServiceRequestPanel(props: ServiceRequestProps) {
  return <ServiceList key={`${props.token} ${props.truckId}`} {...props} />;
}

function ServiceList(props: ServiceRequestProps) {
  const { truckPlate, tripId, tripNumber, driverName } = props;
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createDriverServiceViewModel(props));
  useAutoReload(viewModel);
  useEffect(() => void viewModel.restore(tripId), [viewModel, tripId]);
  const { requests, current, sendState, message } = useStore(viewModel.store);
  const status = driverRequestStatusLabel(current && isServiceRequestSubmitted(current) ? 'sent' : sendState);
  const others = requests.value?.filter(({ id }) => id !== current?.id) ?? [];
  // Scrolls up to a request that was opened from the list below. On a phone it would otherwise open out of sight.
  const [isOpening, setOpening] = useState(false);
  const head = useScrollIntoView(isOpening, () => setOpening(false));
  return (
    <>
      <View ref={head}>
        <Text role="heading" style={styles.heading}>
          Service request / Ombi la service
        </Text>
        <Text style={styles.text}>
          {`${formatTruckAndTrip(truckPlate, tripNumber, t)} · ${driverName || t('Dereva', 'Driver')}`}
        </Text>
        <Text style={styles.muted}>
          {t(
            'Ongeza kila kazi, hifadhi rasimu, kisha tuma ombi mara moja. Hili si ombi la pesa wala vifaa.',
            'Add each job, save the draft, then submit once. This does not create an expense, stock issue or payment.',
          )}
        </Text>
        <Text role="status" style={styles.text}>
          {t(status.sw, status.en)}
        </Text>
      </View>
      <DriverReadFailure
        read={requests}
        words={t('Hatukuweza kufungua maombi yako ya service.', "Couldn't load your service requests.")}
        onRetry={viewModel.load}
      />
      {requests.status === 'loading' && <Waiting />}
      {current && <Progress request={current} />}
      {current?.items.map((job) => (
        <ServiceJobCard key={job.id} viewModel={viewModel} job={job} />
      ))}
      <NewJob viewModel={viewModel} />
      <Notice message={message} />
      <Submit viewModel={viewModel} />
      <ShownInParts
        items={others}
        renderItem={(request) => (
          <DriverRow
            key={request.id}
            title={joinFilled([request.truckPlate || truckPlate, request.status, request.checklist?.label], ' · ')}
            onPress={() => {
              viewModel.store.setState({ current: request });
              setOpening(true);
            }}
          />
        )}
        more={t('Onyesha zaidi', 'Show more')}
      />
      <Exports viewModel={viewModel} truckPlate={truckPlate} driverName={driverName} />
    </>
  );
}

function Progress({ request: { checklist, items } }: { readonly request: FleetServiceRequest }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const ticked = items.filter(({ driverConfirmed }) => driverConfirmed).length;
  return (
    <View>
      <Text style={styles.heading}>
        {t(
          `Kazi ${ticked} kati ya ${items.length} zimekamilika`,
          checklist?.label || `${ticked} of ${items.length} completed`,
        )}
      </Text>
      <Text style={styles.muted}>
        {t(
          'Kazi zisizokamilika zinabaki kwenye orodha.',
          checklist?.remaining ? `${checklist.remaining} remaining` : 'Unfinished items stay on the list.',
        )}
      </Text>
    </View>
  );
}

interface ViewModelProps {
  readonly viewModel: DriverServiceViewModel;
}

function NewJob({ viewModel }: ViewModelProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { draft, busy } = useStore(viewModel.store);
  const working = [...busy.values()];
  return (
    <View style={styles.card}>
      <FormTextField
        label="Short description / Maelezo mafupi"
        value={draft.description}
        onChangeText={(description) => viewModel.type({ description })}
      />
      <ChoiceRow
        label={t('Haraka', 'Urgency')}
        choices={SERVICE_URGENCIES}
        chosen={draft.urgency}
        onChoose={(urgency) => viewModel.type({ urgency })}
      />
      <ActionButton
        tone="plain"
        icon="add"
        label={working.includes('item') ? t('Inaongeza…', 'Adding…') : 'Add item / Ongeza kazi'}
        accessibilityLabel="Add item / Ongeza kazi"
        disabled={busy.size > 0}
        style={styles.big}
        onPress={() => void viewModel.addJob(t)}
      />
      <ActionButton
        tone="quiet"
        label={working.includes('draft') ? t('Inahifadhi…', 'Saving…') : 'Save draft / Hifadhi rasimu'}
        accessibilityLabel="Save draft / Hifadhi rasimu"
        disabled={busy.size > 0}
        onPress={() => void viewModel.saveDraft(t)}
      />
      <StillTrying busy={working.includes('item') || working.includes('draft')} />
    </View>
  );
}

function Submit({ viewModel }: ViewModelProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { current, sendState, busy } = useStore(viewModel.store);
  if (current && isServiceRequestSubmitted(current)) {
    return (
      <Text role="status" style={styles.text}>
        {t(
          'Ombi hili limeshatumwa. Kazi utakazoongeza sasa zitaingia kwenye ombi hilohilo.',
          'This request has already been sent. Jobs you add now go into the same request.',
        )}
      </Text>
    );
  }
  return (
    <RequestButton
      testID="driver-service-submit"
      name="Tuma ombi moja"
      label={sendState === 'failed' ? 'Jaribu tena / Retry' : 'Tuma ombi moja'}
      busy={sendState === 'sending'}
      disabled={busy.size > 0}
      onPress={() => void viewModel.submit(t)}
    />
  );
}

const EXPORTS = [
  { sw: 'Pakua PDF', label: 'Download PDF', isPicture: false },
  { sw: 'Hifadhi picha', label: 'Save image', isPicture: true },
  { sw: 'Shiriki PDF', label: 'Share PDF', isPicture: false },
  { sw: 'Shiriki picha', label: 'Share image', isPicture: true },
] as const;

interface ExportsProps extends ViewModelProps {
  readonly truckPlate: string;
  readonly driverName: string;
}

function Exports({ viewModel, truckPlate, driverName }: ExportsProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy } = useStore(viewModel.store);
  const [guard, isExporting] = useActionGuard();
  const [working, setWorking] = useState('');
  const [error, setError] = useState('');
  const run = (label: string, isPicture: boolean) =>
    guard(async () => {
      setWorking(label);
      setError('');
      const nothingYet = { reference: 'draft', truckPlate, driverName, createdAt: businessDay() };
      const request = viewModel.store.getState().current ?? readServiceRequest(nothingYet);
      const { title, sections, fileBase } = buildServiceChecklist(request);
      try {
        const writers = await reportWriters.load();
        if (isPicture) await writers.shareNumberedReportPictures(title, sections, fileBase, { shareTarget: 'default' });
        else await writers.shareReportPdf(title, sections, fileBase, { readablePrint: true, shareTarget: 'default' });
      } catch (failure) {
        setError(
          requestSummaryExportError(
            failure,
            t(
              'Hatukuweza kutengeneza faili. Ombi lako halijapotea wala kubadilika.',
              'Export failed. The request was kept. Status and costs were not changed.',
            ),
          ),
        );
      }
    });
  return (
    <View role="group" aria-label={t('Orodha ya kazi', 'Checklist export')} style={[styles.card, layout.exports]}>
      <View>
        <Text style={styles.heading}>{t('Orodha ya kazi', 'Checklist export')}</Text>
        <Text style={styles.warning}>
          {t(
            'Hii ni orodha ya kazi tu, si ombi la pesa wala vifaa. Ukiipakua au kuishiriki, hutumi ombi lingine.',
            SERVICE_CHECKLIST_EXPORT_NOTE,
          )}
        </Text>
        <Text style={styles.muted}>
          {t(
            'Pakua au shiriki orodha hii kabla au baada ya service. Orodha ndefu ina kurasa kadhaa.',
            'Download or share this list before or after the service. A long list has several pages.',
          )}
        </Text>
      </View>
      <View style={layout.row}>
        {EXPORTS.map((one) => (
          <ExportButton
            key={one.label}
            aria-label={t(one.sw, one.label)}
            label={isExporting && working === one.label ? t('Subiri…', 'Preparing…') : t(one.sw, one.label)}
            busy={isExporting}
            disabled={busy.size > 0}
            onPress={() => void run(one.label, one.isPicture)}
          />
        ))}
      </View>
      {error !== '' && (
        <ChoiceChip label={`${t('Jaribu tena', 'Retry')} · ${error}`} onPress={() => void run('Share PDF', false)} />
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  exports: { marginTop: PREMIUM_SPACE.lg },
});
