import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatShortDateTime } from '@/core/time/businessTime';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import { breakdownPhotos } from '@/records/breakdowns/breakdownPhotos';
import { readTimestamp } from '@/records/rowDates';
import { BreakdownConversation } from '@/ui/breakdowns/BreakdownConversation';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { Notice } from '@/ui/pages/Notice';

import type { BreakdownProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { formatTruckAndTrip } from '../trips/tripLabels';
import type { DriverBreakdown } from './breakdownReport';
import type { BreakdownsViewModel } from './breakdownsViewModel';

interface BreakdownCardProps {
  readonly viewModel: BreakdownsViewModel;
  readonly report: DriverBreakdown;
  readonly panel: BreakdownProps;
  readonly isOpen: boolean;
  onToggle(): void;
}

export function BreakdownCard({ viewModel, report, panel, isOpen, onToggle }: BreakdownCardProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy, toldOn } = useStore(viewModel.store);
  const { id, title, description, engineer, nextAction, thread, awaitsDriver } = report;
  const isSharing = busy.has(`pdf ${id}`);
  return (
    <View role="group" aria-label={title} style={styles.card}>
      <View>
        <Text style={styles.heading}>{title}</Text>
        <Text style={styles.text}>{description}</Text>
        <Text style={styles.muted}>
          {[`${t('Fundi', 'Engineer')}: ${engineer || t('bado hajapangwa', 'Not assigned')}`, nextAction]
            .filter(Boolean)
            .join(' · ')}
        </Text>
        {thread.doNotDrive && (
          <Text style={styles.error}>{t('Usiendeshe. Subiri msaada.', 'Do not drive / Wait for assistance.')}</Text>
        )}
      </View>
      <OwedPhotos viewModel={viewModel} reportId={id} />
      {awaitsDriver && <Decision viewModel={viewModel} reportId={id} />}
      <Notice message={toldOn[id] ?? NO_MESSAGE} />
      <ActionButton
        tone="plain"
        label={isOpen ? 'Hide report / Ficha' : 'View report / Angalia ripoti'}
        style={styles.big}
        onPress={onToggle}
      />
      {isOpen && <Details report={report} panel={panel} />}
      <View>
        <View style={layout.row}>
          <ExportButton
            label="Download PDF / Pakua PDF"
            busy={isSharing}
            onPress={() => void viewModel.sharePdf(id, t)}
          />
          <ExportButton label="Share / Shiriki" busy={isSharing} onPress={() => void viewModel.sharePdf(id, t)} />
        </View>
        <Text style={styles.muted}>
          {t(
            'Ukibonyeza Shiriki, unatuma nakala ya ripoti hii tu. Hutumi ripoti mpya wala ombi la pesa.',
            'Share sends this saved report only. It does not submit another breakdown, expense or payment.',
          )}
        </Text>
      </View>
    </View>
  );
}

interface ReportPartProps {
  readonly viewModel: BreakdownsViewModel;
  readonly reportId: string;
}

/** Photos of a report that haven't reached the office yet. */
function OwedPhotos({ viewModel, reportId }: ReportPartProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy } = useStore(viewModel.store);
  const count = useStore(breakdownPhotos).photos.filter(({ place }) => place === `report ${reportId}`).length;
  const isSending = busy.has(`photos ${reportId}`);
  if (count === 0) return null;
  return (
    <View style={layout.part}>
      <Text role="status" style={styles.warning}>
        {isSending
          ? t(`Inatuma picha, zimebaki ${count}…`, `Sending photos, ${count} left…`)
          : t(`Picha ambazo hazijafika ofisini: ${count}`, `Photos that haven't reached the office: ${count}`)}
      </Text>
      <ActionButton
        tone="plain"
        icon="cloud-upload"
        label={t('Tuma picha tena', 'Send the photos again')}
        busy={isSending}
        style={styles.big}
        onPress={() => void viewModel.sendPhotos(reportId, t)}
      />
    </View>
  );
}

/** The office says that the repair is finished. The driver confirms it, or says why the problem remains. */
function Decision({ viewModel, reportId }: ReportPartProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { reasons, busy } = useStore(viewModel.store);
  const isBusy = busy.has(`decision ${reportId}`);
  return (
    <View style={layout.part}>
      <RequestButton
        label="Confirm resolved / Thibitisha"
        busy={isBusy}
        onPress={() => void viewModel.decide(reportId, true, t)}
      />
      <FormTextField
        label={t('Bado kuna hitilafu gani?', 'Why the problem remains')}
        value={reasons[reportId] ?? ''}
        onChangeText={(text) => viewModel.typeReason(reportId, text)}
      />
      <ActionButton
        tone="plain"
        label="Problem remains / Bado kuna hitilafu"
        disabled={isBusy}
        style={styles.big}
        onPress={() => void viewModel.decide(reportId, false, t)}
      />
    </View>
  );
}

function Details({ report, panel }: { readonly report: DriverBreakdown; readonly panel: BreakdownProps }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { createdAt, hasLocation, headline, photoCount, voiceNoteName, resolution } = report;
  const time = readTimestamp(createdAt);
  const facts = [
    formatTruckAndTrip(report.truckPlate || panel.truckPlate, report.tripNumber || panel.tripNumber, t),
    time === null ? createdAt : formatShortDateTime(time),
    headline || (hasLocation ? t('Mahali pamehifadhiwa kwenye ripoti', 'Location stored with the report') : ''),
    `${t('Picha', 'Photos')}: ${photoCount}${voiceNoteName ? ` · ${t('Sauti', 'Voice')} ${voiceNoteName}` : ''}`,
    resolution && `${t('Ilivyotatuliwa', 'Resolution')}: ${resolution}`,
  ];
  return (
    <>
      <View>
        {facts.filter(Boolean).map((fact) => (
          <Text key={fact} style={styles.text}>
            {fact}
          </Text>
        ))}
      </View>
      <BreakdownConversation
        token={panel.token}
        reportId={report.id}
        known={report.thread}
        canPost
        canInstruct={false}
      />
    </>
  );
}

const layout = StyleSheet.create({
  part: { gap: PREMIUM_SPACE.sm },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});
