import { useDeferredValue, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeLast } from '@/core/json/memoizeLast';
import { useAutoReloadLifecycle } from '@/core/server-calls/useAutoLoad';
import { useAuth } from '@/core/session/useAuth';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { OwnerStatus } from '@/records/owners/loadAllOwners';
import { ownerSearchText, ownerTitle, truckOwnerReportUserId } from '@/records/owners/ownerIdentity';
import type { TruckOwnerPeriod } from '@/records/owners/truckOwnerPeriod';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { ShownInParts } from '@/ui/lists/ShownInParts';

import { MISSING_OWNERS_WARNING } from './exportOwnerBalances';
import { OwnerCard } from './OwnerCard';
import { OwnerExportButtons } from './OwnerExportButtons';
import { OwnerTotals } from './OwnerTotals';
import { createOwnersViewModel } from './ownersViewModel';
import type { ReportedOwner } from './report/ownerReportViewModel';

const OwnerReport = createLazyComponent(async () => (await import('./report/OwnerReport')).OwnerReport);

const STATUSES: readonly { readonly value: OwnerStatus; readonly label: string }[] = [
  { value: 'active', label: 'Active' },
  { value: 'inactive', label: 'Inactive' },
  { value: 'all', label: 'All' },
];
/** Number of owners whose cards are shown and whose balances are loaded. */
const OWNER_LIST_VISIBLE_LIMIT = 150;

interface OwnerSectionProps {
  readonly period: TruckOwnerPeriod;
}

export function OwnerSection({ period }: OwnerSectionProps) {
  const { token } = useAuth();
  return token && <Owners key={token} token={token} period={period} />;
}

function Owners({ token, period }: OwnerSectionProps & { readonly token: string }) {
  const styles = useStyles(buildStyles);
  const { user } = useAuth();
  const [viewModel] = useState(() => createOwnersViewModel(token, user));
  const [search, setSearch] = useState('');
  const [reported, setReported] = useState<ReportedOwner | null>(null);
  const [returnedTo, setReturnedTo] = useState('');
  const [findOwners] = useState(() => memoizeLast(ownersWith));
  const { status, owners, isLoading, message, mayLackOwners } = useStore(viewModel.store);
  const excluded = useStore(viewModel.excluded.store);
  const sought = useDeferredValue(search);
  const found = findOwners(owners, sought);
  const shown = found.slice(0, OWNER_LIST_VISIBLE_LIMIT);
  const active = found.filter((owner) => !excluded.has(fieldText(owner.id)));

  useEffect(() => {
    void viewModel.load();
    return viewModel.leave;
  }, [viewModel]);
  useAutoReloadLifecycle(viewModel.followed);
  // Stops loading balances while a report is open, because the report needs the connection.
  useEffect(
    () => viewModel.balances.show(reported ? [] : found.slice(0, OWNER_LIST_VISIBLE_LIMIT), period),
    [viewModel, found, period, reported],
  );

  function leaveReport(): void {
    setReturnedTo(reported?.id ?? '');
    setReported(null);
  }
  const report = reported && (
    <OwnerReport key={reported.id} token={token} owner={reported} period={period} onLeave={leaveReport} />
  );
  // The list stays mounted behind a report, so that the user returns to the same place.
  const list = (
    <View style={[styles.section, reported && styles.hidden]}>
      <View style={styles.filters}>
        <FilterChips
          withoutMargin
          label="Status"
          choices={STATUSES}
          chosen={status}
          onChoose={viewModel.chooseStatus}
          wraps
        />
        <ActionButton
          label="Refresh Owners"
          tone="quiet"
          busy={isLoading}
          onPress={viewModel.refresh}
          style={styles.button}
        />
        <SearchTextField
          placeholder="Search truck owner by name…"
          autoCapitalize="none"
          autoCorrect={false}
          value={search}
          onChangeText={setSearch}
          containerStyle={styles.search}
        />
      </View>
      {message !== null && (
        <Text role="alert" style={styles.message}>
          {mayLackOwners ? `${MISSING_OWNERS_WARNING}\n${message}` : message}
        </Text>
      )}
      <OwnerExportButtons
        isLoading={isLoading}
        owners={{ token, period, search: sought, found: found.length, active, mayLackOwners }}
        onIncludeAll={(isIncluded) =>
          void viewModel.excluded.setIncluded(
            found.map(({ id }) => fieldText(id)),
            isIncluded,
          )
        }
      />
      {owners.length > 0 && <OwnerTotals balances={viewModel.balances} found={found} active={active} shown={shown} />}
      <ShownInParts
        items={shown}
        renderItem={(owner) => {
          const id = fieldText(owner.id);
          const reportId = truckOwnerReportUserId(owner);
          return (
            <OwnerCard
              key={id}
              owner={owner}
              balances={viewModel.balances}
              isIncluded={!excluded.has(id)}
              onToggle={viewModel.excluded.setIncluded}
              onOpen={() => setReported({ id: reportId, name: ownerTitle(owner) })}
              isReturnedTo={returnedTo !== '' && returnedTo === reportId}
              onReturned={() => setReturnedTo('')}
            />
          );
        }}
      />
      {found.length > shown.length && (
        <Text style={styles.text}>
          {`Showing first ${shown.length} of ${found.length} owners. Narrow search to see others, or export the full list.`}
        </Text>
      )}
      {found.length === 0 && isLoading && <Text style={styles.text}>Loading owners...</Text>}
      {found.length === 0 && !isLoading && message === null && (
        <Text style={styles.text}>No owners found. Check owner permissions/data availability.</Text>
      )}
      <ExpandableDetails label="About the export">
        <Text style={[styles.text, styles.note]}>
          List export: only active truck owners (marked In export in the owner list) are included. Each loads a
          financial snapshot for the From/To dates above; the TOTAL row sums active owners only. Excluded owners stay in
          the list but are omitted from PDF / Excel / CSV.
        </Text>
      </ExpandableDetails>
    </View>
  );
  return (
    <>
      {report}
      {list}
    </>
  );
}

function ownersWith(owners: readonly JsonRecord[], search: string): readonly JsonRecord[] {
  const text = search.trim().toLowerCase();
  return text ? owners.filter((owner) => ownerSearchText(owner).includes(text)) : owners;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    section: { gap: PREMIUM_SPACE.sm },
    hidden: { display: 'none' },
    filters: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    button: { minHeight: 44, paddingVertical: 0 },
    search: { flexGrow: 1, flexBasis: 280, maxWidth: 480 },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    message: { maxWidth: TEXT_MAX_WIDTH, fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.warning },
    note: { maxWidth: TEXT_MAX_WIDTH },
  });
