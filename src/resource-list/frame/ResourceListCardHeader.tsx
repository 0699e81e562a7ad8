import { StyleSheet } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { CardHeader, CardLine } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { statusStyle } from '@/resource-list/labels/statusChip';
import { PlainSpan, PlainText, PlainView, ROUNDED_TEXT_STYLE } from '@/ui/lists/plainElements';
import { HAS_COLUMN_HEADINGS } from '@/ui/lists/RowList';

import { buildTitleColumnStyle } from './buildTitleColumnStyle';
import { CardButton } from './CardButton';
import { figureCaption, figureColumnWidth } from './figureColumns';
import { keepFactsTogether, renderFactsOnOneLine } from './keepFactsTogether';

interface ResourceListCardHeaderProps {
  readonly row: Row;
  readonly header: CardHeader;
  readonly isCompact: boolean;
  /** Buttons take the room next to the title, so the facts go below it. */
  readonly hasButtons: boolean;
  /** See `CardDefinition`. */
  readonly hasTwoFactLines: boolean;
}

/** The texts of a card: title, status, facts and figures. */
export function ResourceListCardHeader(props: ResourceListCardHeaderProps) {
  const { isWide } = useLayoutBreakpoint();
  return isWide ? <CardColumns {...props} /> : <CardLines {...props} />;
}

function showsMeta({ isCompact, header }: ResourceListCardHeaderProps): boolean {
  return !isCompact || header.alwaysShowMeta;
}

function CardLines(props: ResourceListCardHeaderProps) {
  const { row, header } = props;
  const styles = useStyles(buildStyles);
  const { titleAction } = header;
  const facts = [header.secondary, showsMeta(props) && header.meta].filter(Boolean);
  return (
    <>
      <PlainView style={styles.titleLine}>
        <PlainText numberOfLines={6} style={[styles.title, styles.besideStatus]}>
          {keepFactsTogether(header.primary)}
        </PlainText>
        {titleAction && (
          <PlainView style={styles.besideTitle}>
            <CardButton row={row} action={titleAction} />
          </PlainView>
        )}
        {header.rawStatus !== '' && <StatusChip rawStatus={header.rawStatus} status={header.status} />}
      </PlainView>
      {header.subtitleAfterPrimary !== '' && (
        <PlainText numberOfLines={5} style={[styles.text, header.subtitleTone && styles[header.subtitleTone]]}>
          {keepFactsTogether(header.subtitleAfterPrimary)}
        </PlainText>
      )}
      <PlainView style={styles.factsAndAmount}>
        {header.amountAfterPrimary !== '' && <Amount {...header} />}
        {facts.length > 0 && (
          <PlainText style={[styles.text, styles.besideAmount]}>{keepFactsTogether(facts.join('\n'))}</PlainText>
        )}
      </PlainView>
      {header.lines.length > 0 && (
        <PlainView style={styles.lines}>
          {header.lines.map((line) => (
            <FigureLine key={line.label} {...line} />
          ))}
        </PlainView>
      )}
    </>
  );
}

/**
 * Desktop layout. Facts stand next to the title, or below it if figures or buttons need the room. Amounts line up with
 * those of other cards. In the compact view texts have a fixed number of lines, so that all cards are equally high.
 */
function CardColumns(props: ResourceListCardHeaderProps) {
  const { row, header, isCompact, hasButtons, hasTwoFactLines } = props;
  const styles = useStyles(buildStyles);
  const { titleAction, lines, subtitleAfterPrimary, subtitleTone, secondary, meta, amountAfterPrimary } = header;
  const hasAmounts = useListState((list) => list.getSetup().flags.isMoneyListEndpoint);
  const titleColumn = useListState(buildTitleColumnStyle);
  const hasFigures = lines.length > 0;
  const below = joinFilled([secondary, showsMeta(props) && meta], isCompact ? ' · ' : '\n');
  const text = (words: string) =>
    isCompact ? renderFactsOnOneLine(words.replaceAll('\n', ' · ')) : keepFactsTogether(words);
  const [titleLines, factLines] = isCompact ? [1, hasTwoFactLines ? 2 : 1] : [3, 6];
  const status = (
    <>
      {header.rawStatus !== '' && <StatusChip rawStatus={header.rawStatus} status={header.status} />}
      {titleAction && <CardButton row={row} action={titleAction} />}
    </>
  );
  const title = (
    <PlainText numberOfLines={titleLines} style={[styles.title, hasFigures && styles.besideStatus]}>
      {text(header.primary)}
      {subtitleAfterPrimary !== '' && (
        <PlainSpan style={[styles.subtitle, subtitleTone && styles[subtitleTone]]}>
          {text(`\u2003${subtitleAfterPrimary}`)}
        </PlainSpan>
      )}
    </PlainText>
  );
  return (
    <PlainView style={styles.columns}>
      {hasFigures || hasButtons ? (
        <PlainView
          style={[
            styles.titleAndFacts,
            isCompact && (hasTwoFactLines ? styles.threeLines : styles.twoLines),
            hasFigures && styles.besideFigures,
          ]}
        >
          {hasFigures ? (
            <PlainView style={styles.titleLine}>
              {title}
              {status}
            </PlainView>
          ) : (
            title
          )}
          {below !== '' && (
            <PlainText numberOfLines={factLines} style={styles.text}>
              {text(below)}
            </PlainText>
          )}
        </PlainView>
      ) : (
        <>
          <PlainText numberOfLines={titleLines} style={[styles.title, styles.titleColumn, titleColumn]}>
            {text(header.primary)}
          </PlainText>
          <PlainView style={styles.factColumns}>
            {[subtitleAfterPrimary, below].filter(Boolean).map((facts) => (
              <PlainText key={facts} numberOfLines={factLines} style={[styles.text, styles.factColumn]}>
                {text(facts)}
              </PlainText>
            ))}
          </PlainView>
        </>
      )}
      {lines.map((line) => (
        <FigureColumn key={line.label} {...line} />
      ))}
      {(hasAmounts || amountAfterPrimary !== '') && !hasFigures && <Amount {...header} isColumn />}
      {!hasFigures && <PlainView style={styles.statusColumn}>{status}</PlainView>}
    </PlainView>
  );
}

interface AmountProps extends Pick<CardHeader, 'amountAfterPrimary' | 'amountNote'> {
  /** Lines up with the amounts of other cards. */
  readonly isColumn?: boolean;
}

function Amount({ amountAfterPrimary, amountNote, isColumn = false }: AmountProps) {
  const styles = useStyles(buildStyles);
  return (
    <PlainView style={isColumn ? styles.amountColumn : styles.amounts}>
      <PlainText style={styles.amount}>
        {isColumn ? amountAfterPrimary.replaceAll(' · ', '\n') : amountAfterPrimary}
      </PlainText>
      {amountNote !== '' && <PlainText style={[styles.caption, styles.open]}>{amountNote}</PlainText>}
    </PlainView>
  );
}

const AMOUNT = /^(TZS|USD) -?[\d,.]+$/;

function FigureColumn({ label, value, tone, strong = false, isShort }: CardLine) {
  const styles = useStyles(buildStyles);
  const { figures, remark } = splitFigure(value);
  return (
    <PlainView style={[styles.figureColumn, { width: figureColumnWidth({ label, isShort }) }]}>
      <PlainText style={HAS_COLUMN_HEADINGS ? styles.spoken : styles.caption}>{figureCaption(label)}</PlainText>
      <PlainText style={[styles.text, styles.figure, strong && styles.strong, tone && styles[tone]]}>
        {keepFactsTogether(figures.join('\n'))}
      </PlainText>
      {remark !== '' && <PlainText style={[styles.caption, styles.remark]}>{remark}</PlainText>}
    </PlainView>
  );
}

/** Of "TZS 5 · USD 2 · overdue", both amounts are shown in full size and "overdue" as a small remark. */
function splitFigure(value: string) {
  const [first = '', ...others] = value.split(' · ');
  return {
    figures: [first, ...others.filter((part) => AMOUNT.test(part))],
    remark: others.filter((part) => !AMOUNT.test(part)).join(' · '),
  };
}

/** `rawStatus` decides the colours, `status` is the text. */
function StatusChip({ rawStatus, status }: Pick<CardHeader, 'rawStatus' | 'status'>) {
  const styles = useStyles(buildStyles);
  const { bg, border, text } = statusStyle(rawStatus, usePremiumTheme().palette);
  return (
    <PlainText style={[styles.chip, { backgroundColor: bg, borderColor: border, color: text }]}>{status}</PlainText>
  );
}

function FigureLine({ label, value, tone, strong = false }: CardLine) {
  const styles = useStyles(buildStyles);
  const { isCompact } = useLayoutBreakpoint();
  const { figures, remark } = splitFigure(value);
  return (
    <PlainView style={[styles.line, isCompact && styles.wholeLine]}>
      <PlainText style={styles.text}>{label}</PlainText>
      <PlainText style={[styles.text, styles.figure, strong && styles.strong, tone && styles[tone]]}>
        {figures.join(' · ')}
        {remark !== '' && <PlainSpan style={styles.caption}>{keepFactsTogether(`\n${remark}`)}</PlainSpan>}
      </PlainText>
    </PlainView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    titleLine: { flexDirection: 'row', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, lineHeight: 20, fontWeight: '700', color: palette.ink },
    besideStatus: { flex: 1, minWidth: 0 },
    // High enough for a finger, without pushing the facts down.
    besideTitle: { marginVertical: -12 },
    subtitle: { fontSize: PREMIUM_TYPE.meta, fontWeight: '400', color: palette.muted },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    amount: {
      fontSize: PREMIUM_TYPE.body,
      lineHeight: 20,
      fontWeight: '700',
      textAlign: 'right',
      color: palette.ink,
      fontVariant: ['tabular-nums'],
    },
    // Amounts line up on the right. With large fonts, the facts wrap to the next line.
    factsAndAmount: { flexDirection: 'row-reverse', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md },
    besideAmount: { flexGrow: 1, flexBasis: 150, maxWidth: '100%' },
    columns: { flexDirection: 'row', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
    titleColumn: { flexShrink: 0, minWidth: '26%', maxWidth: '45%' },
    titleAndFacts: { flex: 1, minWidth: 140 },
    twoLines: { minHeight: 39, justifyContent: 'center' },
    threeLines: { minHeight: 57, justifyContent: 'center' },
    // The title is on the line of the figures.
    besideFigures: { justifyContent: 'flex-start' },
    factColumns: { flex: 1, flexDirection: 'row', columnGap: PREMIUM_SPACE.md },
    factColumn: { flex: 1 },
    figureColumn: { flexShrink: 1, alignItems: 'flex-end', alignSelf: 'flex-start', paddingTop: 1 },
    // Screen readers need the caption in each row.
    spoken: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', opacity: 0 },
    // Keeps the remark on one line, even if it runs below the columns to its left.
    remark: { width: 200 },
    amounts: { maxWidth: '100%', marginLeft: 'auto', alignItems: 'flex-end' },
    amountColumn: { width: 132, alignItems: 'flex-end' },
    // The longest status, "Purchase for Customer", takes two lines.
    statusColumn: { width: 98, alignItems: 'flex-end' },
    caption: {
      fontSize: PREMIUM_TYPE.caption,
      lineHeight: 14,
      fontWeight: '400',
      textAlign: 'right',
      color: palette.muted,
    },
    lines: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg },
    line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.xs },
    // One figure per line, because figures below each other are easier to compare.
    wholeLine: { width: '100%', justifyContent: 'space-between' },
    figure: {
      flexShrink: 1,
      marginLeft: 'auto',
      textAlign: 'right',
      fontWeight: '600',
      color: palette.ink,
      fontVariant: ['tabular-nums'],
    },
    strong: { fontWeight: '800' },
    main: { fontWeight: '700', color: palette.ink },
    good: { color: palette.success },
    bad: { color: palette.danger },
    open: { color: palette.warning },
    chip: {
      flexShrink: 0,
      maxWidth: '100%',
      marginTop: 1,
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderWidth: StyleSheet.hairlineWidth,
      borderRadius: PREMIUM_RADIUS.pill,
      ...ROUNDED_TEXT_STYLE,
      fontSize: PREMIUM_TYPE.caption,
      lineHeight: 18,
      fontWeight: '700',
      textAlign: 'center',
    },
  });
