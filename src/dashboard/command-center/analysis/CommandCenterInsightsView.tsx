import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { errorText } from '@/core/text/errorText';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenTargetHandler } from '@/navigation/opening/openTargets';
import type { CommandCenterPayload } from '@/records/command-center/payload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { CardGrid } from '../CardGrid';
import { createPremiumStyles } from '../commandCenterStyles';
import { filterOperationalHistory, newestSignal, parseDateOrEmpty } from './fleetHistory';
import { buildInsightBlocks, formatPlateOrPlaceholder, type InsightBlock, type InsightCard } from './insightCards';

const operationalReport = lazyCode(() => import('./operationalReport'));
const NO_SIGNAL = 'No signal time is stored in this response.';

interface InsightsProps {
  readonly data: CommandCenterPayload;
  readonly onOpen: OpenTargetHandler;
}

/** The server's further analyses, and the history of the fleet. */
export function CommandCenterInsightsView({ data, onOpen }: InsightsProps) {
  const styles = useStyles(createPremiumStyles);
  const [now] = useState(Date.now);
  return (
    <View style={styles.block}>
      {buildInsightBlocks(data, now).map((block) => (
        <Insight key={block.title} {...block} onOpen={onOpen} />
      ))}
      <FleetHistory data={data} />
    </View>
  );
}

function Insight({
  title,
  status,
  note,
  cards,
  emptyText,
  onOpen,
}: InsightBlock & { readonly onOpen: OpenTargetHandler }) {
  const styles = useStyles(createPremiumStyles);
  const unfinished = 'This section is unavailable. An empty list is not a clear result.';
  return (
    <View style={{ gap: 4 }}>
      <Text role="heading" style={styles.heading}>
        {title}
      </Text>
      {note ? <Text style={styles.hint}>{note}</Text> : null}
      {status === 'restricted' && <Text style={styles.hint}>This section is not included for this sign-in.</Text>}
      {status === 'unavailable' && <Text style={styles.unavailable}>{note || unfinished}</Text>}
      {status === 'ok' && cards.length === 0 && <Text style={styles.hint}>{emptyText}</Text>}
      {status === 'ok' && cards.length > 0 && <Cards cards={cards} onOpen={onOpen} />}
    </View>
  );
}

function Cards({ cards, onOpen }: { readonly cards: readonly InsightCard[]; readonly onOpen?: OpenTargetHandler }) {
  const styles = useStyles(createPremiumStyles);
  return (
    <ShownInParts
      items={cards}
      frame={(rows) => <CardGrid>{rows}</CardGrid>}
      renderItem={({ title, details, target }, place) => {
        const words = (
          <>
            <Text style={styles.strong}>{title}</Text>
            {details.map(([label, value]) =>
              value ? <Text key={label} style={styles.hint}>{`${label}: ${value}`}</Text> : null,
            )}
          </>
        );
        return target && onOpen ? (
          <Pressable
            key={place}
            role="button"
            onPress={() => onOpen(target)}
            style={({ pressed }) => [styles.cell, pressed && styles.pressed]}
          >
            {words}
          </Pressable>
        ) : (
          <View key={place} style={styles.cell}>
            {words}
          </View>
        );
      }}
    />
  );
}

function FleetHistory({ data }: { readonly data: CommandCenterPayload }) {
  const styles = useStyles(createPremiumStyles);
  const [search, setSearch] = useState('');
  const [from, setFrom] = useState('');
  const [to, setTo] = useState('');
  const { fleetHistory = [], fleetHistoryStatus, fleetHistoryNote: note, generatedAt } = data;
  const rows = filterOperationalHistory(fleetHistory, search, from, to);
  const newest = newestSignal(data.gpsSignals);
  const cards = rows.map(
    ({ plate, title, atLabel, source }): InsightCard => ({
      title: `${formatPlateOrPlaceholder(plate)} · ${title || 'Event'}`,
      details: [
        ['When', atLabel ? `${atLabel} Dar` : 'Time was not stored'],
        ['Source', source || 'Source was not stored'],
      ],
    }),
  );
  return (
    <View style={styles.block}>
      <Text role="heading" style={styles.heading}>
        Fleet activity history
      </Text>
      <Text style={styles.hint}>{note || 'History was not included in this response.'}</Text>
      <View style={[styles.row, { alignItems: 'flex-end' }]}>
        <View style={[styles.field, { flexBasis: 280 }]}>
          <SearchTextField value={search} onChangeText={setSearch} placeholder="Search plate, event, or source" />
        </View>
        <View style={styles.field}>
          <DatePickField label="From" value={from} onChange={setFrom} emptyLabel="From YYYY-MM-DD" allowEmpty />
        </View>
        <View style={styles.field}>
          <DatePickField label="To" value={to} onChange={setTo} emptyLabel="To YYYY-MM-DD" allowEmpty />
        </View>
      </View>
      {fleetHistoryStatus !== 'unavailable' &&
        (cards.length > 0 ? (
          <Cards cards={cards} />
        ) : (
          <Text style={styles.hint}>{note || 'No incidents were stored in the loaded history.'}</Text>
        ))}
      <Text style={styles.hint}>
        {`Freshness: ${newest ? `newest stored signal ${newest}` : NO_SIGNAL} Generated ${generatedAt || 'time was not stored'}.`}
      </Text>
      {data.exportAllowed ? (
        <ReportButtons
          build={(format) => ({
            format,
            from: parseDateOrEmpty(from),
            to: parseDateOrEmpty(to),
            generatedAt: generatedAt || new Date().toISOString(),
            freshness: [
              newest ? `Newest stored signal ${newest} Dar` : NO_SIGNAL,
              // Without this, an empty table would look like a quiet week.
              ...(fleetHistoryStatus === 'unavailable' ? ["Couldn't load the fleet activity history."] : []),
            ].join(' '),
            counts: data.dailyReport ?? {},
            history: rows,
            signals: data.gpsSignals ?? [],
            delivery: data.deliveryFollowUp ?? [],
            fuel: data.fuelReview ?? [],
            followUp: data.driverFollowUp ?? [],
          })}
        />
      ) : (
        <Text style={styles.hint}>Export is limited to Admin, CEO, and Management.</Text>
      )}
    </View>
  );
}

type ReportInput = Parameters<Awaited<ReturnType<typeof operationalReport.load>>['exportCommandCenterOperations']>[0];

function ReportButtons({ build }: { build(format: ReportInput['format']): ReportInput }) {
  const styles = useStyles(createPremiumStyles);
  const [guard, isBusy] = useActionGuard();
  const [format, setFormat] = useState<ReportInput['format']>('xlsx');
  const [message, setMessage] = useState('');
  const share = (wanted: ReportInput['format']) =>
    guard(async () => {
      setFormat(wanted);
      setMessage('');
      try {
        const { exportCommandCenterOperations } = await operationalReport.load();
        await exportCommandCenterOperations(build(wanted));
      } catch (error) {
        setMessage(errorText(error, 'Export failed.'));
      }
    });
  const button = (label: string, wanted: ReportInput['format']) => (
    <ActionButton
      label={label}
      tone="plain"
      busy={isBusy && format === wanted}
      disabled={isBusy}
      onPress={() => void share(wanted)}
    />
  );
  return (
    <>
      <View style={styles.row}>
        {button('Excel', 'xlsx')}
        {button('PDF', 'pdf')}
      </View>
      {message !== '' && (
        <Text role="alert" style={styles.unavailable}>
          {message}
        </Text>
      )}
    </>
  );
}
