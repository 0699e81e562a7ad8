import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';

import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import { findKindForSlot } from '@/resource-list/engine/findKindForSlot';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { readOwnRowId } from '@/resource-list/engine/rowId';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { formatRowFacts } from '@/resource-list/labels/formatRowFacts';

import { FactLines } from './FactLines';
import { readCardHeader } from './readCardHeader';

/** What an open row shows: the details of its kind, or general facts. */
export function RowDetails({ row, rowId }: RowViewProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const Details = useListState((open) => findKindForSlot(open, 'details')?.card?.details);
  const answers = useListState((open) => open.read(loadStateSlice).answerCount);

  const ref = readOwnRowId(list.kinds(), row);

  const load = useEffectEvent(() => {
    for (const { card } of list.kinds()) card?.onOpen?.(row, list);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: reloaded rows need their details loaded again.
  useEffect(() => load(), [rowId, answers]);

  return (
    <View style={styles.box}>
      {ref !== '' && !looksLikeUuid(ref) && <FactLines facts={[`Ref: ${ref}`]} />}
      {Details ? <Details row={row} rowId={rowId} /> : <GenericRowDetails row={row} />}
    </View>
  );
}

/** Date, status and amount, for kinds without details of their own. */
export function GenericRowDetails({ row }: Pick<RowViewProps, 'row'>) {
  const facts = useListState((open) => formatRowFacts(row, readCardHeader(open, row)));
  return <FactLines facts={facts} />;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      marginHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
  });
