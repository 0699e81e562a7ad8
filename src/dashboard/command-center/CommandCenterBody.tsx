import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { formatShortDateTime } from '@/core/time/businessTime';
import { buildGpsTarget, type OpenTargetHandler } from '@/navigation/opening/openTargets';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type {
  CommandCenterPayload,
  DailyFleetReport,
  DocumentExpiryRow,
  SpeedMonitorTruck,
} from '@/records/command-center/payload';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { AlertCard } from './AlertCard';
import { AttentionBlock } from './AttentionBlock';
import { type AttentionItem, attentionTarget } from './attention';
import { buildCommandCenterList, type CommandCenterListName } from './buildCommandCenterList';
import { CardGrid } from './CardGrid';
import { Counts } from './Count';
import { joinWithDots } from './cardTexts';
import { createPremiumStyles } from './commandCenterStyles';
import { BriefingLine, DailyReportCard } from './DailyReport';
import { type HomeFleetKind, homeTruckPreviews } from './homeFleetRows';
import { LinkButton } from './LinkButton';
import { PartBoundary } from './PartBoundary';
import { SpeedMonitorSection } from './SpeedMonitorSection';
import type { SecondaryAnalysisState } from './sections/useSecondaryAnalysisState';
import type { CommandCenterState } from './useCommandCenter';
import type { CommandCenterPreferences } from './useCommandCenterPreferences';

const SecondaryAnalysis = createLazyComponent(
  async () => (await import('./sections/SecondaryAnalysis')).SecondaryAnalysis,
);

/** Number of alerts shown before the user asks for all of them. */
const HOME_ALERT_LIMIT = 5;
const SOURCE_NAMES: Readonly<Record<string, string>> = {
  gps: 'GPS',
  lateTrips: 'late trips',
  documents: 'documents',
  visibility: 'truck visibility',
  customers: 'customer access',
  ownerTrucks: 'truck owner access',
};

interface CommandCenterBodyProps {
  readonly token: string;
  readonly center: CommandCenterState;
  readonly preferences: CommandCenterPreferences;
  readonly attention: readonly AttentionItem[];
  readonly documents: readonly DocumentExpiryRow[];
  readonly trucks: readonly SpeedMonitorTruck[];
  readonly now: number;
  readonly isFull: boolean;
  readonly sheetKind: HomeFleetKind | null;
  readonly openedName: CommandCenterListName | null;
  readonly showsAllAlerts: boolean;
  /** What the user has just opened with a tile further up. The page scrolls to it. */
  readonly wanted: 'alerts' | 'list' | null;
  readonly sections: SecondaryAnalysisState;
  readonly onOpen: OpenTargetHandler;
  onReload(): void;
  onShowKind(kind: HomeFleetKind | null): void;
  onToggleList(name: CommandCenterListName): void;
  onToggleAlerts(): void;
  onRevealed(): void;
}

export function CommandCenterBody(props: CommandCenterBodyProps) {
  const styles = useStyles(createPremiumStyles);
  const { center, preferences, attention, isFull } = props;
  const { document, isLoading, refreshedAt } = center;
  const figures = keyFigures(document, props.documents);
  const unreadCount = attention.filter(({ id }) => !preferences.readIds.includes(id)).length;
  return (
    <View style={[styles.block, isFull && styles.card]}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          Command Center
        </Text>
        <View style={styles.links}>
          <LinkButton
            label={unreadCount > 0 ? `Alerts ${unreadCount}` : 'Alerts'}
            accessibilityLabel="Notifications"
            onPress={props.onToggleAlerts}
          />
          {isFull && (
            <LinkButton
              label={preferences.isExpanded ? 'Hide' : 'View'}
              accessibilityLabel={`${preferences.isExpanded ? 'Hide' : 'View'} Command Center`}
              onPress={() => preferences.setExpanded(!preferences.isExpanded)}
            />
          )}
          <LinkButton label={isLoading ? 'Refreshing' : 'Refresh'} disabled={isLoading} onPress={props.onReload} />
        </View>
      </View>
      <Text style={styles.hint}>
        {refreshedAt === null ? 'Not refreshed yet' : `Last refreshed ${formatShortDateTime(refreshedAt)}`}
      </Text>
      {isFull && !preferences.isExpanded ? (
        <>
          <Text style={styles.text}>{joinWithDots(figures.map(({ label, value }) => `${label} ${value}`))}</Text>
          <FailureNote error={center.error} />
        </>
      ) : (
        <Expanded {...props} figures={figures} />
      )}
    </View>
  );
}

interface KeyFigure {
  readonly name: CommandCenterListName;
  readonly label: string;
  readonly value: string;
}

/** An empty list counts as 0 only if all checks have finished. Otherwise the figure is "—". */
function keyFigures(
  document: CommandCenterPayload | null,
  documents: readonly DocumentExpiryRow[],
): readonly KeyFigure[] {
  const isUnavailable = !document || document.dataStatus === 'unavailable';
  const count = (rows: readonly unknown[] = []) => (isUnavailable && rows.length === 0 ? '—' : String(rows.length));
  const { moving, stopped, offline }: DailyFleetReport = document?.dailyReport ?? {};
  const parts = [moving, stopped, offline].filter((part) => typeof part === 'number');
  const gps = parts.length === 0 && isUnavailable ? '—' : String(parts.reduce((sum, part) => sum + part, 0));
  return [
    { name: 'stops', label: 'Long stops', value: count(document?.longStops) },
    { name: 'gps', label: 'GPS', value: gps },
    { name: 'late', label: 'Late trips', value: count(document?.lateTrips) },
    { name: 'documents', label: 'Documents', value: count(documents) },
  ];
}

function Expanded(props: CommandCenterBodyProps & { readonly figures: readonly KeyFigure[] }) {
  const styles = useStyles(createPremiumStyles);
  const { center, preferences, attention, documents, sheetKind, openedName, showsAllAlerts, onOpen } = props;
  const { document, isLoading } = center;
  const alerts = useScrollIntoView(props.wanted === 'alerts', props.onRevealed);
  const shownAlerts = showsAllAlerts ? attention : attention.slice(0, HOME_ALERT_LIMIT);
  const openAlert = (item: AttentionItem) => {
    if (!preferences.readIds.includes(item.id)) preferences.markRead([...preferences.readIds, item.id]);
    onOpen(attentionTarget(item));
  };
  return (
    <>
      <Counts
        counts={props.figures.map(({ name, label, value }) => ({
          label,
          value,
          selected: openedName === name,
          onPress: () => props.onToggleList(name),
        }))}
      />
      {props.isFull && <Text style={styles.hint}>Today’s revenue stays on the summary.</Text>}
      <AppScreen
        name="GlobalRecordSearch"
        props={{
          token: props.token,
          onOpen: ({ openModuleId, openSearchQuery, openItemId }) =>
            onOpen({
              openModuleId,
              openSearchQuery,
              ...(openItemId && { openItemId }),
              ...(openModuleId.includes('document') && { openTruckDocumentFilter: 'expiring' }),
            }),
        }}
      />
      <BriefingLine report={document?.dailyReport} />
      <View style={styles.halves}>
        <View ref={alerts} collapsable={false} style={styles.half}>
          {document && (
            <AttentionBlock
              items={shownAlerts}
              readIds={preferences.readIds}
              onOpen={openAlert}
              onMarkAll={() => preferences.markRead(attention.map(({ id }) => id))}
              moreCount={attention.length - shownAlerts.length}
              onSeeAll={props.onToggleAlerts}
            />
          )}
        </View>
        <View style={styles.half}>
          <SpeedMonitorSection
            data={document?.speedMonitor}
            token={props.token}
            selected={sheetKind}
            onSelect={props.onShowKind}
            onSaved={props.onReload}
          />
          <FleetPreview {...props} />
        </View>
      </View>
      {isLoading && <Spinner />}
      <FailureNote error={center.error} />
      <CoverageNotes document={document} hasDocuments={documents.length > 0} />
      <DailyReportCard
        report={document?.dailyReport}
        focus={sheetKind ?? openedName}
        onSelect={(tile) => (tile === 'reportDocuments' ? props.onToggleList(tile) : props.onShowKind(tile))}
      />
      {openedName && document && <OpenedCards key={openedName} {...props} name={openedName} data={document} />}
      <ExpandableDetails label="History and secondary analysis">
        <PartBoundary>
          <SecondaryAnalysis
            center={center}
            documents={documents}
            preferences={preferences}
            state={props.sections}
            now={props.now}
            onOpen={onOpen}
          />
        </PartBoundary>
      </ExpandableDetails>
    </>
  );
}

function FailureNote({ error }: { readonly error: string }) {
  const styles = useStyles(createPremiumStyles);
  return error === '' ? null : (
    <Text role="alert" style={styles.unavailable}>
      {error}
    </Text>
  );
}

function FleetPreview({ center, trucks, now, onOpen, onShowKind }: CommandCenterBodyProps) {
  const styles = useStyles(createPremiumStyles);
  const { speedMonitor, longStops } = center.document ?? {};
  return (
    <View>
      <Text role="heading" style={styles.heading}>
        Fleet preview
      </Text>
      {homeTruckPreviews(speedMonitor, longStops, trucks, now).map(({ plate, location, status }) => (
        <View key={plate} style={[styles.row, { flexWrap: 'nowrap' }]}>
          <View style={{ flex: 1 }}>
            <Text style={styles.strong}>{plate}</Text>
            <Text style={styles.text}>{joinWithDots([location, status])}</Text>
          </View>
          <LinkButton
            label="Details"
            accessibilityLabel={`Details ${plate}`}
            onPress={() => onOpen(buildGpsTarget(plate))}
          />
        </View>
      ))}
      <View style={styles.links}>
        <LinkButton label="View all" accessibilityLabel="View all trucks" onPress={() => onShowKind('moving')} />
      </View>
    </View>
  );
}

interface CoverageNotesProps {
  readonly document: CommandCenterPayload | null;
  readonly hasDocuments: boolean;
}

/** Says which checks haven't finished. Only if all have, an empty list means that there are no problems. */
function CoverageNotes({ document, hasDocuments }: CoverageNotesProps) {
  const styles = useStyles(createPremiumStyles);
  const { access, dataStatus, longStops = [], offlineAttention = [], lateTrips = [] } = document ?? {};
  const sources = (document?.unavailableSources ?? []).map((id) => SOURCE_NAMES[id] ?? id).join(', ');
  const isClear = [longStops, offlineAttention, lateTrips].every((rows) => rows.length === 0) && !hasDocuments;
  return (
    <>
      {access === 'none' && <Text style={styles.hint}>This check is not available for your role.</Text>}
      {dataStatus === 'unavailable' && (
        <Text style={styles.unavailable}>
          {`Some checks did not finish${sources && `: ${sources}`}. An empty list here is not a clear day.`}
        </Text>
      )}
      {access === 'allowed' && dataStatus === 'ok' && isClear && (
        <Text style={styles.clear}>No exceptions in the checks that finished.</Text>
      )}
    </>
  );
}

interface OpenedCardsProps extends Pick<CommandCenterBodyProps, 'documents' | 'wanted' | 'onRevealed' | 'onOpen'> {
  readonly name: CommandCenterListName;
  readonly data: CommandCenterPayload;
}

function OpenedCards({ name, data, documents, wanted, onRevealed, onOpen }: OpenedCardsProps) {
  const styles = useStyles(createPremiumStyles);
  const list = useScrollIntoView(wanted === 'list', onRevealed);
  const [now] = useState(Date.now);
  const { title, cards, emptyText } = buildCommandCenterList(name, data, documents, onOpen, now);
  return (
    <View ref={list} collapsable={false} style={styles.block}>
      <Text role="heading" style={styles.heading}>{`${title} · ${cards.length}`}</Text>
      {cards.length === 0 && <Text style={styles.hint}>{emptyText}</Text>}
      <ShownInParts
        items={cards}
        frame={(rows) => <CardGrid>{rows}</CardGrid>}
        renderItem={(card, place) => <AlertCard key={place} {...card} onToggle={card.onOpen} />}
      />
    </View>
  );
}
