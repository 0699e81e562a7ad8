import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { Spinner } from '@/ui/icons/Spinner';

/** Shown until the first rows of an embedded list arrive. Its header stays on screen meanwhile. */
export function FirstLoadBanner() {
  const styles = useStyles(buildStyles);
  const title = useListState((list) => list.getSetup().props.title);
  const isShown = useListState(isWaitingInFrame);
  const hint = useListState(loadingHint);
  if (!isShown) return null;
  return (
    <View role="progressbar" aria-label={`Loading ${title}…`} style={styles.banner}>
      <Spinner size="large" aria-hidden />
      <Text style={styles.title}>{`Loading ${title}…`}</Text>
      <Text style={styles.hint}>{hint}</Text>
    </View>
  );
}

function isWaitingInFrame(list: OpenList): boolean {
  const { loading, rows } = list.read(loadStateSlice);
  return list.getSetup().props.embedInModuleChrome === true && loading === 'first' && rows.length === 0;
}

function loadingHint(list: OpenList): string {
  const { props, flags } = list.getSetup();
  const hints = [
    props.financialExportManagedLoad?.progressLabel?.trim(),
    ...list.kinds().map((kind) => kind.loadingHint?.(flags)),
  ];
  return hints.find(Boolean) ?? 'Loading list from the server…';
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    banner: {
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      marginHorizontal: PREMIUM_SPACE.md,
      marginTop: PREMIUM_SPACE.sm,
      marginBottom: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.lg,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.accentSoft,
    },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', textAlign: 'center', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.caption, lineHeight: 18, textAlign: 'center', color: accentTextColour(palette) },
  });
