import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { mapLoaded } from '@/core/actions/loaded';
import { joinFilled } from '@/core/json/recordFields';
import { OfficeLanguage, useDriverLanguage } from '@/core/language/DriverLanguage';
import { useNewVisit } from '@/core/navigation/newVisit';
import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { canApproveFleetModule, canManageFleetModule, canPostFleetExpense } from '@/navigation/roles/fleetRights';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { FormLayer } from '@/ui/keyboard/FormLayer';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { OwnReadFailure } from '@/ui/pages/OwnReadFailure';
import { SendRequest } from '@/ui/requests/SendRequest';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { BreakdownInboxPanel } from './BreakdownInboxPanel';
import { OPEN_FAULTS_FILTER } from './breakdownInbox';
import { findInitialVehicle, type MaintenanceSection } from './fleetViewModel';
import { HistorySection } from './HistorySection';
import { buildVehicleOptions } from './maintenanceVehicle';
import { createMaintenanceViewModels, MaintenanceContext, useMaintenanceViewModels } from './maintenanceViewModels';
import { ServiceForm } from './ServiceForm';
import { groupDueServicesByVehicle } from './serviceHistory';
import { TyreSection } from './TyreSection';

const SECTIONS = [
  { value: 'faults', label: 'Faults' },
  { value: 'service', label: 'Service' },
  { value: 'tyres', label: 'Tyres' },
  { value: 'history', label: 'History' },
  { value: 'work', label: 'Work' },
] as const;

/** Maintenance, service and tyres of the vehicle that the user chooses, and the breakdown reports of all vehicles. */
export function FleetMaintenanceScreen(props: AppScreenProps['FleetMaintenanceScreen']) {
  const { truckId = '', focusId = '', opensBreakdowns = false, onEmbeddedModuleActions } = props;
  const { token, user, currentRole, currentRoles } = useAuth();
  if (!token) return null;
  const role = currentRoles.length > 0 ? currentRoles : user?.role_name || currentRole;
  const rights = {
    canManage: canManageFleetModule(role),
    canApprove: canApproveFleetModule(role),
    canPost: canPostFleetExpense(role),
  };
  const key = [token, ...Object.values(rights), truckId].join(' ');
  const screen = (
    <Maintenance key={key} {...{ token, rights, truckId, focusId, opensBreakdowns, onEmbeddedModuleActions }} />
  );
  return rights.canManage ? <OfficeLanguage>{screen}</OfficeLanguage> : screen;
}

interface MaintenanceProps extends Pick<AppScreenProps['FleetMaintenanceScreen'], 'onEmbeddedModuleActions'> {
  readonly token: string;
  readonly rights: Parameters<typeof createMaintenanceViewModels>[1];
  readonly truckId: string;
  readonly focusId: string;
  readonly opensBreakdowns: boolean;
}

function Maintenance(props: MaintenanceProps) {
  const { token, rights, truckId, focusId, opensBreakdowns, onEmbeddedModuleActions } = props;
  const styles = useStyles(buildCardPageStyles);
  const { isWide } = useLayoutBreakpoint();
  const [viewModels] = useState(() => createMaintenanceViewModels(token, rights, focusId !== '' || opensBreakdowns));
  const { fleet, service } = viewModels;
  const { section, message, reminder, vehicles } = useStore(fleet.store);
  useAutoReload(fleet);
  useBeforeClose(() => {
    if (!service.hasUnsavedItems()) return true;
    return fleet.store.getState().busy.size > 0 ? refuseCloseWhileSending() : confirmDiscard('form');
  });
  useEffect(() => {
    const first = findInitialVehicle(vehicles.value ?? [], truckId, rights.canManage);
    const { vehicle } = fleet.store.getState();
    // The page may stay open for days, and the driver may have another truck since, or none.
    const isGone = !rights.canManage && vehicle && vehicles.value?.every(({ id }) => id !== vehicle.id);
    if (isGone || (first && !vehicle)) viewModels.chooseVehicle(first);
  }, [viewModels, fleet, vehicles, truckId, rights.canManage]);
  useToolbarReload(onEmbeddedModuleActions, () => {
    fleet.tell('');
    void fleet.load();
    if (section === 'faults') void viewModels.breakdowns.load();
  });
  // A notification about a breakdown opens the breakdown reports, even if this screen is already open.
  useEffect(() => {
    if (focusId) fleet.store.setState({ section: 'faults' });
  }, [fleet, focusId]);

  const show = (next: MaintenanceSection) => {
    fleet.store.setState({ section: next, message: '' });
    viewModels.tyres.store.setState({ showsMovements: false });
  };
  useNewVisit(() => {
    if (opensBreakdowns) show('faults');
    viewModels.breakdowns.filter(OPEN_FAULTS_FILTER);
  });
  return (
    <MaintenanceContext value={viewModels}>
      <FormLayer style={styles.screen}>
        {/* On wide screens the vehicle stays visible, because everything below is about it. */}
        {isWide && <VehicleBanner />}
        <FormScrollView contentContainerStyle={styles.content}>
          {!isWide && <VehicleBanner />}
          {/* The service form is long, so it shows messages beside its own buttons. */}
          {message !== '' && section !== 'service' && (
            <Text role="status" style={styles.message}>
              {message}
            </Text>
          )}
          {reminder.value ? <ReminderBlock reminder={reminder.value} /> : null}
          {/* Drivers and owners see only the faults. */}
          {rights.canManage && (
            <FilterChips withoutMargin label="Section" choices={SECTIONS} chosen={section} onChoose={show} />
          )}
          {section === 'faults' && <FaultSection focusId={focusId} />}
          {section === 'service' && (
            <>
              <ServiceForm />
              <ServiceDueList />
            </>
          )}
          {section === 'tyres' && <TyreSection />}
          {section === 'history' && <HistorySection />}
          {section === 'work' && (
            <Text style={styles.text}>
              Workshop estimates still use work orders. A service draft, its approval, the posted expense, and the later
              finance payment are four separate steps.
            </Text>
          )}
        </FormScrollView>
      </FormLayer>
    </MaintenanceContext>
  );
}

function VehicleBanner() {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { isWide } = useLayoutBreakpoint();
  const { fleet, rights, chooseVehicle } = useMaintenanceViewModels();
  const vehicles = useStore(fleet.store, (state) => state.vehicles);
  const vehicle = useStore(fleet.store, (state) => state.vehicle);
  const [search, setSearch] = useState<string | null>(null);
  const chosen = vehicle && { id: `${vehicle.kind}:${vehicle.id}`, label: vehicle.label };
  const none = rights.canManage
    ? 'No vehicle selected. Search above before saving a fault, service, or tyre.'
    : t(
        'Hapa unaona lori ulilopangiwa. Malori mengine hayaonekani.',
        'Your authorised vehicle is shown here. Other trucks stay hidden.',
      );
  const kind = vehicle?.kind === 'trailer' ? 'Trela' : 'Lori';
  const line =
    vehicle &&
    joinFilled([t(`${kind}: ${vehicle.label}`, `Selected ${vehicle.kind}: ${vehicle.label}`), vehicle.detail], ' · ');
  return (
    <View style={isWide && styles.banner}>
      {isWide && (
        <Text role="heading" style={styles.title}>
          {t('Hitilafu za gari', 'Maintenance, service, and tyres')}
        </Text>
      )}
      <TypeaheadSelect
        label={t('Lori au trela', 'Truck or trailer')}
        placeholder={t('Tafuta kwa namba ya gari', 'Search plate, registration name, or owner')}
        value={search ?? vehicle?.label ?? ''}
        chosen={chosen}
        options={mapLoaded(vehicles, buildVehicleOptions)}
        containerStyle={styles.form}
        showInitialOnFocus
        webPresentation="inline"
        onChangeText={setSearch}
        onSelect={({ id }) => {
          setSearch(null);
          chooseVehicle(vehicles.value?.find((each) => `${each.kind}:${each.id}` === id) ?? null);
        }}
        onClear={() => {
          setSearch(null);
          chooseVehicle(null);
        }}
      />
      <Text style={styles.hint}>{line ?? none}</Text>
      <OwnReadFailure message={vehicles.message} sw="Hatukuweza kufungua taarifa za lori lako." onRetry={fleet.load} />
    </View>
  );
}

function ReminderBlock({ reminder }: { readonly reminder: string }) {
  const styles = useStyles(buildCardPageStyles);
  const [isOpen, setOpen] = useState(false);
  return (
    <View>
      <View style={styles.row}>
        <Text style={styles.hint}>{`Reminders: ${reminder}`}</Text>
        <ActionButton
          label={isOpen ? 'Hide reminder details' : 'Reminder settings'}
          tone="quiet"
          onPress={() => setOpen(!isOpen)}
        />
      </View>
      {isOpen && (
        <Text style={styles.hint}>
          Authorised reminder configuration stays in Settings. The job writes notifications only and does not post
          money.
        </Text>
      )}
    </View>
  );
}

function FaultSection({ focusId }: { readonly focusId: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { faults: viewModel } = useMaintenanceViewModels();
  useAutoReload(viewModel);
  const { draft, errors } = useStore(viewModel.request.store);
  return (
    <View style={styles.section}>
      <View style={[styles.card, styles.form]}>
        <FormTextField
          label={t('Nini kimeharibika?', 'Fault description')}
          multiline
          value={draft.description}
          error={errors.description}
          onChangeText={(description) => viewModel.request.updateDraft({ description })}
        />
        <SendRequest
          request={viewModel.request}
          isPressedByEnter
          label={t('Ripoti hitilafu', 'Report fault')}
          onPress={() => viewModel.report(t)}
        />
      </View>
      <BreakdownInboxPanel focusId={focusId} />
    </View>
  );
}

function ServiceDueList() {
  const styles = useStyles(buildCardPageStyles);
  const { store } = useMaintenanceViewModels().fleet;
  const due = useStore(store, (state) => state.due.value) ?? [];
  const vehicles = useStore(store, (state) => state.vehicles.value) ?? [];
  const chosen = useStore(store, (state) => state.vehicle);
  const groups = groupDueServicesByVehicle(due, vehicles, chosen);
  if (groups.length === 0) return null;
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Service due
      </Text>
      <View style={styles.fields}>
        {groups.map(({ vehicle, lines }) => (
          <View key={vehicle} style={styles.field}>
            <Text style={styles.strong}>{vehicle}</Text>
            {lines.map(({ id, line }) => (
              <Text key={id} style={styles.text}>
                {line}
              </Text>
            ))}
          </View>
        ))}
      </View>
    </View>
  );
}
