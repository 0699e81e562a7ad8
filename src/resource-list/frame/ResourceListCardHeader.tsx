import { StyleSheet, Text, View } from 'react-native';
import { joinFilled } from '@/core/json/recordFields';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { CardHeader, CardLine } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { statusStyle } from '@/resource-list/labels/statusChip';

import { CardButton } from './CardButton';
import { wholeFacts } from './wholeFacts';

interface ResourceListCardHeaderProps {
  readonly row: Row;
  readonly header: CardHeader;
  readonly showsMeta: boolean;
}

/** The texts of a card: what it is, its status, and its figures. */
export function ResourceListCardHeader(props: ResourceListCardHeaderProps) {
  const { isWide } = useLayoutBreakpoint();
  return isWide ? <CardColumns {...props} /> : <CardLines {...props} />;
}

function CardLines({ row, header, showsMeta }: ResourceListCardHeaderProps) {
  const styles = useStyles(buildStyles);
  const { titleAction } = header;
  return (
    <>
      <View style={styles.titleLine}>
        <Text numberOfLines={6} style={styles.title}>
          {wholeFacts(header.primary)}
        </Text>
        {titleAction && <CardButton row={row} action={titleAction} />}
        {header.rawStatus !== '' && <StatusChip rawStatus={header.rawStatus} status={header.status} />}
      </View>
      {header.subtitleAfterPrimary !== '' && (
        <Text numberOfLines={5} style={styles.text}>
          {wholeFacts(header.subtitleAfterPrimary)}
        </Text>
      )}
      {header.amountAfterPrimary !== '' && <Text style={styles.amount}>{header.amountAfterPrimary}</Text>}
      {header.secondary !== '' && <Text style={styles.text}>{wholeFacts(header.secondary)}</Text>}
      {header.lines.length > 0 && (
        <View style={styles.lines}>
          {header.lines.map((line) => (
            <FigureLine key={line.text} {...line} />
          ))}
        </View>
      )}
      {showsMeta && header.meta !== '' && <Text style={styles.text}>{wholeFacts(header.meta)}</Text>}
    </>
  );
}

/** On a desk the facts of a card stand side by side, and its amounts below those of the card above. */
function CardColumns({ row, header, showsMeta }: ResourceListCardHeaderProps) {
  const styles = useStyles(buildStyles);
  const { titleAction, lines, subtitleAfterPrimary, secondary, meta, amountAfterPrimary } = header;
  const hasAmounts = useListState((list) => list.opening().flags.isMoneyListEndpoint);
  const hasFigures = lines.length > 0;
  const facts = [subtitleAfterPrimary, joinFilled([secondary, showsMeta && meta], '\n')].filter(Boolean).map((text) => (
    <Text key={text} numberOfLines={6} style={[styles.text, !hasFigures && styles.factColumn]}>
      {wholeFacts(text)}
    </Text>
  ));
  return (
    <View style={styles.columns}>
      <View style={hasFigures ? styles.titleAndFacts : styles.titleColumn}>
        <Text numberOfLines={3} style={styles.title}>
          {wholeFacts(header.primary)}
        </Text>
        {hasFigures && facts}
      </View>
      {hasFigures ? (
        lines.map((line) => <FigureColumn key={line.text} {...line} />)
      ) : (
        <View style={styles.factColumns}>{facts}</View>
      )}
      {(hasAmounts || amountAfterPrimary !== '') && !hasFigures && (
        <Text style={[styles.amount, styles.amountColumn]}>{amountAfterPrimary}</Text>
      )}
      <View style={styles.statusColumn}>
        {header.rawStatus !== '' && <StatusChip rawStatus={header.rawStatus} status={header.status} />}
        {titleAction && <CardButton row={row} action={titleAction} />}
      </View>
    </View>
  );
}

/** Below so few letters no amount stands, but a number. */
const SHORT_LABEL = 11;

function FigureColumn({ text, value, tone, strong = false }: CardLine) {
  const styles = useStyles(buildStyles);
  // What a figure has to say about itself stands below it.
  const [figure, ...remarks] = value.split(' · ');
  return (
    <View style={[styles.figureColumn, text.length < SHORT_LABEL && styles.shortColumn]}>
      <Text style={styles.caption}>{text.replace(/:$/, '')}</Text>
      <Text style={[styles.text, styles.figure, strong && styles.strong, tone && styles[tone]]}>{figure}</Text>
      {remarks.length > 0 && <Text style={[styles.caption, styles.remark]}>{remarks.join(' · ')}</Text>}
    </View>
  );
}

/** The colours follow what the record says, the word what people say. */
function StatusChip({ rawStatus, status }: Pick<CardHeader, 'rawStatus' | 'status'>) {
  const styles = useStyles(buildStyles);
  const { bg, border, text } = statusStyle(rawStatus, usePremiumTheme().palette);
  return (
    <View style={[styles.chip, { backgroundColor: bg, borderColor: border }]}>
      <Text style={[styles.chipText, { color: text }]}>{status}</Text>
    </View>
  );
}

function FigureLine({ text, value, tone, strong = false }: CardLine) {
  const styles = useStyles(buildStyles);
  const { isCompact } = useLayoutBreakpoint();
  return (
    <View style={[styles.line, isCompact && styles.wholeLine]}>
      <Text style={[styles.text, styles.label]}>{text}</Text>
      <Text style={[styles.text, styles.figure, strong && styles.strong, tone && styles[tone]]}>{value}</Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    titleLine: { flexDirection: 'row', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm },
    title: { flex: 1, minWidth: 0, fontSize: PREMIUM_TYPE.body, lineHeight: 21, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    amount: { fontSize: PREMIUM_TYPE.body, lineHeight: 21, fontWeight: '700', color: palette.ink },
    columns: { flexDirection: 'row', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
    titleColumn: { width: '26%' },
    titleAndFacts: { flex: 1, minWidth: 160 },
    factColumns: { flex: 1, flexDirection: 'row', columnGap: PREMIUM_SPACE.md },
    factColumn: { flex: 1 },
    // The same in every row, whatever it holds.
    figureColumn: { flexShrink: 1, width: 104, alignItems: 'flex-end', alignSelf: 'flex-start' },
    // In one line, below the columns before it too.
    remark: { width: 200 },
    shortColumn: { width: 60 },
    amountColumn: { width: 140, textAlign: 'right', fontVariant: ['tabular-nums'] },
    statusColumn: { width: 84, alignItems: 'flex-end' },
    caption: { fontSize: PREMIUM_TYPE.caption, lineHeight: 14, textAlign: 'right', color: palette.muted },
    lines: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg },
    line: { flexDirection: 'row', columnGap: PREMIUM_SPACE.xs },
    // Figures below each other are compared at a glance.
    wholeLine: { width: '100%', justifyContent: 'space-between' },
    label: { flexShrink: 0 },
    figure: {
      flexShrink: 1,
      textAlign: 'right',
      fontWeight: '600',
      color: palette.ink,
      fontVariant: ['tabular-nums'],
    },
    strong: { fontWeight: '800' },
    good: { color: palette.success },
    bad: { color: palette.danger },
    chip: {
      marginTop: 1,
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderWidth: StyleSheet.hairlineWidth,
      borderRadius: PREMIUM_RADIUS.pill,
    },
    chipText: { fontSize: PREMIUM_TYPE.caption, lineHeight: 18, fontWeight: '700' },
  });
