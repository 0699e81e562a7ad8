import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenList } from '@/resource-list/contract/openList';
import { dialogSlice } from '@/resource-list/engine/dialogSlice';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { Spinner } from '@/ui/icons/Spinner';
import type { RowListHandle } from '@/ui/lists/rowListProps';
import { findFullScreenForm } from './findFullScreenForm';
import { PartsOfKinds } from './HeaderParts';
import { ListBody } from './ListBody';
import { ListHeader } from './ListHeader';
import { LoadNotice } from './LoadNotice';
import { PostingShell } from './PostingShell';
import { SpokenRowCount } from './SpokenRowCount';

/** The list or a form in its place, the bars at the bottom, and any dialog over them. */
export function ListFrame({ viewport }: { readonly viewport: Ref<RowListHandle> }) {
  const styles = useStyles(buildStyles);
  const { top } = useSafeAreaInsets();
  const isEmbedded = useListState((list) => list.getSetup().props.embedInModuleChrome === true);
  const form = useListState(findFullScreenForm);
  const isWaiting = useListState(isWaitingAlone);
  const { dialog } = useListState((list) => list.read(dialogSlice));

  if (isWaiting) return <WaitingFrame />;
  return (
    <View style={[styles.frame, !isEmbedded && { paddingTop: top }]}>
      {form ? (
        <PostingShell form={form} viewport={viewport}>
          <ListHeader />
        </PostingShell>
      ) : (
        <>
          <ListBody viewport={viewport} />
          <LoadNotice />
          <SpokenRowCount />
        </>
      )}
      <PartsOfKinds read={({ bars }) => bars} />
      <PartsOfKinds read={({ overlays }) => overlays} />
      {dialog}
    </View>
  );
}

/** A spinner in place of the whole list. */
export function WaitingFrame() {
  const styles = useStyles(buildStyles);
  return (
    <View style={[styles.frame, styles.waiting]}>
      <Spinner size="large" />
    </View>
  );
}

/** If not embedded, the list shows only a spinner until rows arrive. Balance transfers can be searched at once. */
function isWaitingAlone(list: OpenList): boolean {
  const { props, flags } = list.getSetup();
  const { loading, rows } = list.read(loadStateSlice);
  return !props.embedInModuleChrome && !flags.isBalanceTransferList && loading === 'first' && rows.length === 0;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    frame: { flex: 1, backgroundColor: palette.canvas },
    waiting: { alignItems: 'center', justifyContent: 'center' },
  });
