import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { type OwnerListBalance, sumOwnerBalances } from '@/records/owners/ownerListBalances';

import { OwnerBalanceFigures } from './OwnerBalanceFigures';
import { balanceOf, type OwnerBalances } from './ownerBalances';
import { buildOwnerRowStyles } from './ownerRowStyles';

type Rows = readonly JsonRecord[];

interface OwnerTotalsProps {
  readonly balances: OwnerBalances;
  readonly found: Rows;
  readonly active: Rows;
  /** Whose balances are read. */
  readonly shown: Rows;
}

/** How many owners there are, and what those in the export owe together as far as it has been read. */
export function OwnerTotals({ balances, found, active, shown }: OwnerTotalsProps) {
  const styles = useStyles(buildOwnerRowStyles);
  const { isWide } = useLayoutBreakpoint();
  const state = useStore(balances.store);
  const readOf = (owners: Rows): readonly OwnerListBalance[] =>
    owners.flatMap((owner) => balanceOf(state, owner) ?? []);
  const loaded = readOf(shown).length;
  const ofActive = readOf(active);
  const reading = joinFilled(
    [
      loaded < shown.length && `Loading owner balances ${loaded}/${shown.length}…`,
      active.length > shown.length && `Active summary: ${ofActive.length}/${active.length} loaded`,
    ],
    ' · ',
  );
  const excluded = found.length - active.length;
  return (
    <View style={[styles.row, isWide && styles.wide]}>
      <View style={isWide && styles.column}>
        <Text style={styles.strong}>
          {`Owners found: ${found.length} · Active for list export: ${active.length}${excluded > 0 ? ` · Excluded: ${excluded}` : ''}`}
        </Text>
        {reading !== '' && <Text style={styles.text}>{reading}</Text>}
      </View>
      <OwnerBalanceFigures balance={sumOwnerBalances(ofActive)} isHeading />
    </View>
  );
}
