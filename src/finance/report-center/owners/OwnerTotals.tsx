/*
 * Renders the heading row above the owner list: counts, loading progress and summed balance
 * figures. It reads the shared balance store, so the row renders again as loaded balances arrive.
 * Progress counts the owners on screen, while the sum covers the active owners, on screen or not.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { sumOwnerBalances } from '@/records/owners/ownerListBalances';

import { OwnerBalanceFigures } from './OwnerBalanceFigures';
import {
  getBalancesStartDate,
  getOwnerBalance,
  getReloadedOwnerBalance,
  type OwnerBalanceLoader,
} from './ownerBalanceLoader';
import { buildOwnerRowStyles } from './ownerRowStyles';

type Rows = readonly JsonRecord[];

interface OwnerTotalsProps {
  readonly balances: OwnerBalanceLoader;
  readonly found: Rows;
  readonly active: Rows;
  /** Owners on screen. Only their balances are loaded. */
  readonly shown: Rows;
}

/** The number of owners, and the total balance of those in the export as far as balances are loaded. */
export function OwnerTotals({ balances, found, active, shown }: OwnerTotalsProps) {
  const styles = useStyles(buildOwnerRowStyles);
  const { isWide } = useLayoutBreakpoint();
  const state = useStore(balances.store);
  // Owners whose balance is being reloaded don't count here, so progress starts again during a
  // reload, while the sum below keeps using their earlier balances.
  const loaded = shown.filter((owner) => getReloadedOwnerBalance(state, owner)).length;
  const ofActive = active.flatMap((owner) => getOwnerBalance(state, owner) ?? []);
  // False once every active owner has a balance, which hides the line. With 5 active owners and 3
  // known balances it reads "Active summary: 3/5 loaded".
  const summed = ofActive.length < active.length && `Active summary: ${ofActive.length}/${active.length} loaded`;
  const reading = loaded < shown.length ? `Loading owner balances ${loaded}/${shown.length}…` : summed;
  // Relies on the active owners being a subset of those found: 12 found and 9 active give 3
  // excluded.
  const excluded = found.length - active.length;
  return (
    <View style={[styles.row, isWide && styles.wide]}>
      <View style={isWide && styles.column}>
        <Text style={styles.strong}>
          {`Owners found: ${found.length} · Active for list export: ${active.length}${excluded > 0 ? ` · Excluded: ${excluded}` : ''}`}
        </Text>
        {reading && <Text style={styles.text}>{reading}</Text>}
        {excluded > 0 && active.length === 0 && (
          <Text style={styles.warning}>No active owners to export. Tap In export on owners you want included.</Text>
        )}
      </View>
      {found.length > 0 && (
        <OwnerBalanceFigures balance={sumOwnerBalances(ofActive)} from={getBalancesStartDate(state)} isHeading />
      )}
    </View>
  );
}
