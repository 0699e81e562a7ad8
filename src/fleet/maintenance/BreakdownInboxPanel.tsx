import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { mapLoaded } from '@/core/actions/loaded';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { openWebPage } from '@/platform/links';
import { BreakdownConversation } from '@/ui/breakdowns/BreakdownConversation';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { OwnReadFailure } from '@/ui/pages/OwnReadFailure';
import { RecordPick } from '@/ui/typeahead/RecordPick';

import type { FaultAction, FleetFault, TripLocationShare } from './breakdownInbox';
import { useMaintenanceViewModels } from './maintenanceViewModels';

export function BreakdownInboxPanel({ focusId }: { readonly focusId: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { breakdowns: viewModel, rights } = useMaintenanceViewModels();
  const { filters, faults, shares } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const statuses = [
    { value: 'open', label: t('Zilizo wazi', 'Open') },
    { value: 'resolved', label: t('Zilizotatuliwa', 'Resolved history') },
  ] as const;
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        Breakdown inbox / Ripoti hitilafu
      </Text>
      <FilterChips
        withoutMargin
        label={t('Ripoti zinazoonekana', 'Reports shown')}
        choices={statuses}
        chosen={filters.status}
        onChoose={(status) => viewModel.filter({ status })}
      />
      {rights.canManage && (
        <View style={styles.fields}>
          <Filters />
        </View>
      )}
      <OwnReadFailure
        message={faults.message ?? shares.message}
        sw="Hatukuweza kupata ripoti na location zilizotumwa."
        onRetry={viewModel.load}
      />
      {faults.status === 'loading' && <Text style={styles.hint}>{t('Inafungua ripoti…', 'Loading…')}</Text>}
      {faults.value?.length === 0 && <Text style={styles.text}>{t('Hakuna ripoti.', 'No reports.')}</Text>}
      <View style={styles.halves}>
        {faults.value?.map((fault) => (
          <FaultCard key={fault.id} fault={fault} isFocused={fault.id === focusId} />
        ))}
      </View>
      <Text role="heading" style={styles.heading}>
        {t('Location zilizotumwa', 'Location timeline')}
      </Text>
      <Text style={styles.hint}>
        {t(
          'Dereva ametuma location mara moja tu. Lori halifuatiliwi moja kwa moja.',
          'One-time Driver shares. Not live GPS tracking.',
        )}
      </Text>
      {shares.value?.length === 0 && (
        <Text style={styles.text}>{t('Hakuna dereva aliyetuma location.', 'No driver has shared a location.')}</Text>
      )}
      <View style={styles.halves}>
        {shares.value?.map((share) => (
          <ShareCard key={share.id} share={share} isFocused={share.id === focusId} />
        ))}
      </View>
    </View>
  );
}

function Filters() {
  const styles = useStyles(buildCardPageStyles);
  const { fleet, breakdowns: viewModel } = useMaintenanceViewModels();
  const { truckId, severity, assigneeId } = useStore(viewModel.store, ({ filters }) => filters);
  const vehicles = useStore(fleet.store, (state) => state.vehicles);
  const people = useStore(viewModel.store, (state) => state.people);
  return (
    <>
      <View style={styles.field}>
        <RecordPick
          label="Truck"
          id={truckId}
          options={mapLoaded(vehicles, (all) =>
            all.filter(({ kind }) => kind === 'truck').map(({ id, label }) => ({ id, label })),
          )}
          onChange={(id) => viewModel.filter({ truckId: id })}
        />
      </View>
      <FormTextField
        label="Severity"
        autoCapitalize="none"
        value={severity}
        onChangeText={(text) => viewModel.filter({ severity: text })}
        containerStyle={styles.small}
      />
      <View style={styles.field}>
        <RecordPick
          label="Assigned to"
          id={assigneeId}
          options={people}
          onChange={(id) => viewModel.filter({ assigneeId: id })}
        />
      </View>
    </>
  );
}

interface FactsProps extends PropsWithChildren {
  readonly record: TripLocationShare;
}

/** `children` are further buttons beside "Open map". */
function Facts({ record: { title, lines, mapUrl }, children }: FactsProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      <Text style={styles.strong}>{title}</Text>
      {lines.map((line, index) => (
        <Text key={line[0]} style={index === lines.length - 1 ? styles.hint : styles.text}>
          {t(...line)}
        </Text>
      ))}
      <View style={styles.row}>
        {mapUrl !== '' && (
          <ActionButton label={t('Fungua ramani', 'Open map')} tone="quiet" onPress={() => void openWebPage(mapUrl)} />
        )}
        {children}
      </View>
    </>
  );
}

function ShareCard({ share, isFocused }: { readonly share: TripLocationShare; readonly isFocused: boolean }) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={[styles.card, styles.half, isFocused && styles.highlighted]}>
      <Facts record={share} />
    </View>
  );
}

function FaultCard({ fault, isFocused }: { readonly fault: FleetFault; readonly isFocused: boolean }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { token, breakdowns: viewModel, rights } = useMaintenanceViewModels();
  return (
    <View role="group" aria-label={fault.title} style={[styles.card, styles.half, isFocused && styles.highlighted]}>
      <Facts record={fault}>
        <ExportButton label={t('Pakua PDF', 'Export PDF')} onPress={() => viewModel.sharePdf(fault, t)} />
      </Facts>
      <BreakdownConversation
        token={token}
        reportId={fault.id}
        known={fault.thread}
        canPost={rights.canManage}
        canInstruct={rights.canManage}
      />
      {rights.canManage && <OfficeActions fault={fault} />}
    </View>
  );
}

/** The driver confirms that the truck is repaired, or a supervisor closes the report instead. */
function OfficeActions({ fault }: { readonly fault: FleetFault }) {
  const styles = useStyles(buildCardPageStyles);
  const { breakdowns: viewModel } = useMaintenanceViewModels();
  const { assignees, people, notes, reasons, busy } = useStore(viewModel.store);
  const { id } = fault;
  const button = (label: string, action: FaultAction, lacksText = false) => (
    <ActionButton
      label={label}
      tone="plain"
      disabled={lacksText || busy.has(id)}
      onPress={() => void viewModel.act(fault, action)}
    />
  );
  return (
    <>
      <RecordPick
        label="Assign to"
        id={assignees[id] ?? ''}
        options={people}
        onChange={(chosen) => viewModel.store.setState({ assignees: { ...assignees, [id]: chosen } })}
      />
      <View style={styles.row}>
        {button('Assign', 'assign')}
        {button('Acknowledge', 'ack')}
      </View>
      <FormTextField
        label="Update or repair details"
        multiline
        value={notes[id] ?? ''}
        onChangeText={(text) => viewModel.store.setState({ notes: { ...notes, [id]: text } })}
      />
      <View style={styles.row}>
        {button('Add update', 'update', !notes[id]?.trim())}
        {button('Work completed — awaiting Driver', 'complete-work')}
      </View>
      {fault.awaitsDriver && (
        <>
          <FormTextField
            label="Supervisor close reason (required)"
            value={reasons[id] ?? ''}
            onChangeText={(text) => viewModel.store.setState({ reasons: { ...reasons, [id]: text } })}
          />
          {button('Supervisor close (audited)', 'supervisor-close', !reasons[id]?.trim())}
        </>
      )}
    </>
  );
}
