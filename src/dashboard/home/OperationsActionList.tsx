import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { useAutoReloadLifecycle } from '@/core/server-calls/useAutoLoad';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatBusinessTime } from '@/core/time/businessTime';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { loadTruckList } from '@/records/trucks/truckList';
import { Spinner } from '@/ui/icons/Spinner';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  areAllChecksClear,
  buildNeedsActionRows,
  formatAttentionCount,
  hasNeedsActionCounts,
  type NeedsActionRow,
} from './needsAction';
import { createNeedsActionViewModel, type NeedsActionState } from './needsActionViewModel';

const PLATE = fieldList('registration_number', 'registration_name');
const ID = fieldList('id');

interface OperationsActionListProps {
  readonly token: string;
  readonly onOpen: OpenModule;
}

/** Work that needs action today, and a search for the trips of one truck. */
export function OperationsActionList({ token, onOpen }: OperationsActionListProps) {
  return <ActionList key={token} token={token} onOpen={onOpen} />;
}

function ActionList({ token, onOpen }: OperationsActionListProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createNeedsActionViewModel(token));
  const state = useStore(viewModel.store);
  useEffect(() => viewModel.start(), [viewModel]);
  useAutoReloadLifecycle(viewModel.followed);
  const { checks, error, loading } = state;
  const isWaiting = loading && !hasNeedsActionCounts(checks);
  const isClear = !loading && !error && areAllChecksClear(checks);
  const rows = buildNeedsActionRows(checks).filter(({ id }) => !isClear || id === 'docs');
  const attention = formatAttentionCount(checks);
  return (
    <View role="group" aria-label="Work needing action" style={styles.card}>
      <Head state={state} isWaiting={isWaiting} onRefresh={viewModel.refresh} />
      {isWaiting && !error && <Spinner size="large" />}
      <ReadFailure message={error} onRetry={viewModel.refresh} />
      {isClear && <Text style={styles.strong}>Hakuna kinachohitaji hatua</Text>}
      <View>
        {rows.map((row) => (
          <ActionRow key={row.id} row={row} onOpen={onOpen} />
        ))}
      </View>
      {attention !== '' && <Text style={styles.hint}>{attention}</Text>}
      <TruckSearch token={token} onOpen={onOpen} />
    </View>
  );
}

interface HeadProps {
  readonly state: NeedsActionState;
  readonly isWaiting: boolean;
  onRefresh(): void;
}

function Head({ state: { checks, refreshing, loadedAt }, isWaiting, onRefresh }: HeadProps) {
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.head}>
      <Text role="heading" style={[page.heading, styles.title]}>
        Needs action
      </Text>
      {refreshing && hasNeedsActionCounts(checks) && <Spinner aria-label="Refreshing" />}
      {loadedAt && <Text style={page.hint}>{`Updated ${formatBusinessTime(loadedAt)}`}</Text>}
      <ChromeIconButton icon="refresh" label="Refresh needs action" disabled={isWaiting} onPress={onRefresh} />
    </View>
  );
}

function ActionRow({ row, onOpen }: { readonly row: NeedsActionRow; readonly onOpen: OpenModule }) {
  const styles = useStyles(buildStyles);
  const { id, label, moduleId, options, state } = row;
  return (
    <ChromePressable
      id={`needs-action-${id}`}
      aria-label={label}
      onPress={() => onOpen(moduleId, options)}
      style={styles.row}
    >
      <Text style={styles.label}>{label}</Text>
      {state === 'failed' ? (
        <Text style={styles.failed}>Unavailable</Text>
      ) : (
        <Text style={[styles.count, state === 0 && styles.none]}>{state === 'open' ? 'Open' : state}</Text>
      )}
    </ChromePressable>
  );
}

function TruckSearch({ token, onOpen }: OperationsActionListProps) {
  const styles = useStyles(buildCardPageStyles);
  const [plate, setPlate] = useState('');
  const [trucks, setTrucks] = useState<readonly TypeaheadOption[]>([]);
  const search = (text: string) => {
    setPlate(text);
    if (trucks.length > 0) return;
    // If loading fails, the next typed letter tries again.
    loadTruckList(token)
      .then((list) => setTrucks(truckOptions(list)))
      .catch(() => {});
  };
  return (
    <>
      <Text style={styles.strong}>Truck workspace</Text>
      <TypeaheadSelect
        label={null}
        placeholder="Search plate"
        value={plate}
        options={trucks}
        showLoadingWhenEmpty={false}
        onChangeText={search}
        onSelect={({ label }) => onOpen('trips', { query: label })}
      />
    </>
  );
}

function truckOptions(trucks: readonly JsonRecord[]): readonly TypeaheadOption[] {
  const options = trucks.map((truck) => ({ id: firstPresentText(truck, ID), label: firstPresentText(truck, PLATE) }));
  return options.filter(({ id, label }) => id && label);
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    head: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    title: { flex: 1 },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.md,
      minHeight: 44,
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    label: { flexShrink: 1, fontSize: PREMIUM_TYPE.body, color: palette.ink },
    count: { fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: accentTextColour(palette) },
    none: { fontWeight: '400', color: palette.muted },
    failed: { fontSize: 14, fontWeight: '700', color: palette.danger },
  });
