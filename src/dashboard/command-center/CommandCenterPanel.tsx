import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { View } from 'react-native';

import { isTruckOwnerRole } from '@/core/roles/roles';
import type { SessionUser } from '@/core/session/sessionUser';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { buildGpsTarget, buildTripTarget, type OpenTargetHandler } from '@/navigation/opening/openTargets';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { CommandCenterReloadContext } from './AlertCard';
import { attentionRows } from './attention';
import type { CommandCenterListName } from './buildCommandCenterList';
import { createPremiumStyles } from './commandCenterStyles';
import { documentCards, withMatchingDocumentFilter } from './documentAlerts';
import { FleetBlock } from './FleetBlock';
import { HomeFleetSheet } from './HomeFleetSheet';
import { buildHomeOpsPreview } from './homeFleet';
import { type HomeFleetKind, homeFleetRows } from './homeFleetRows';
import { PartBoundary } from './PartBoundary';
import { useSecondaryAnalysisState } from './sections/useSecondaryAnalysisState';
import { useCommandCenter } from './useCommandCenter';
import { useCommandCenterPreferences } from './useCommandCenterPreferences';

const CommandCenterBody = createLazyComponent(async () => (await import('./CommandCenterBody')).CommandCenterBody);

interface CommandCenterPanelProps {
  /** Opens the module of a row. */
  readonly onOpen: OpenTargetHandler;
  /** "home" shows the fleet first, and the rest only after a press. */
  readonly layout?: 'home' | 'full';
  /** If missing, "Open tracking" opens the GPS operations. */
  onOpenTracking?(): void;
}

/** The command center: the fleet, alerts, late trips and expiring documents. Truck owners have their own screen. */
export function CommandCenterPanel(props: CommandCenterPanelProps) {
  const { token, currentRole, user } = useAuth();
  if (!token || !currentRole.trim() || isTruckOwnerRole(currentRole)) return null;
  return <Center key={`${token} ${currentRole}`} {...props} token={token} user={user} />;
}

interface CenterProps extends CommandCenterPanelProps {
  readonly token: string;
  readonly user: SessionUser | null;
}

function Center({ token, user, layout = 'full', onOpenTracking, ...props }: CenterProps) {
  const styles = useStyles(createPremiumStyles);
  const { reload, ...center } = useCommandCenter(token);
  const preferences = useCommandCenterPreferences(user);
  const sections = useSecondaryAnalysisState();
  const [sheetKind, setSheetKind] = useState<HomeFleetKind | null>(null);
  const [isParked, setParked] = useState(false);
  const [openedName, setOpenedName] = useState<CommandCenterListName | null>(null);
  const [showsAllAlerts, setShowsAllAlerts] = useState(false);
  const [showsMore, setShowsMore] = useState(false);
  const [wanted, setWanted] = useState<'alerts' | 'list' | null>(null);
  useFocusEffect(useCallback(() => setParked(false), []));

  const { document, shares, refreshedAt } = center;
  // Ages are counted up to the server's last answer, because the rows describe that moment.
  const [openedAt] = useState(Date.now);
  const now = refreshedAt ?? openedAt;
  const trucks = document?.speedMonitor?.trucks ?? document?.fleetMovement ?? [];
  const rows = buildHomeOpsPreview(trucks, shares, now);
  const attention = attentionRows(document);
  const documents = documentCards(document?.expiringDocuments, document?.unreadableDocumentDates);
  const onOpen: OpenTargetHandler = (target) => props.onOpen(withMatchingDocumentFilter(target, documents));

  const showKind = (kind: HomeFleetKind | null) => {
    setSheetKind(kind);
    setParked(false);
    setOpenedName(null);
  };
  const toggleAlerts = () => {
    setShowsAllAlerts(!showsAllAlerts);
    if (showsAllAlerts) return;
    setShowsMore(true);
    setWanted('alerts');
  };
  const toggleMore = (isOpen: boolean) => {
    setShowsMore(isOpen);
    // The tile "Needs attention" is highlighted only while its alerts are visible.
    if (!isOpen) setShowsAllAlerts(false);
  };
  const toggleList = (name: CommandCenterListName) => {
    setOpenedName(openedName === name ? null : name);
    if (openedName !== name) setWanted('list');
  };

  const body = (
    <PartBoundary>
      <CommandCenterBody
        token={token}
        center={center}
        preferences={preferences}
        attention={attention}
        documents={documents}
        trucks={trucks}
        now={now}
        isFull={layout === 'full'}
        sheetKind={sheetKind}
        openedName={openedName}
        showsAllAlerts={showsAllAlerts}
        wanted={wanted}
        sections={sections}
        onOpen={onOpen}
        onReload={reload}
        onShowKind={showKind}
        onToggleList={toggleList}
        onToggleAlerts={toggleAlerts}
        onRevealed={() => setWanted(null)}
      />
    </PartBoundary>
  );
  return (
    <CommandCenterReloadContext value={reload}>
      <View style={styles.block}>
        {layout === 'full' ? (
          body
        ) : (
          <>
            <FleetBlock
              center={center}
              rows={rows}
              attentionCount={attention.length}
              sheetKind={sheetKind}
              showsAllAlerts={showsAllAlerts}
              onOpen={onOpen}
              onReload={reload}
              onShowKind={showKind}
              onToggleAlerts={toggleAlerts}
              onOpenTracking={onOpenTracking ?? (() => onOpen({ openModuleId: 'gps-ops' }))}
            />
            <ExpandableDetails label="More operations" isOpen={showsMore} onToggle={toggleMore}>
              {body}
            </ExpandableDetails>
          </>
        )}
      </View>
      <HomeFleetSheet
        kind={sheetKind}
        rows={
          sheetKind && document && document.dataStatus !== 'unavailable'
            ? homeFleetRows(sheetKind, {
                monitor: document?.speedMonitor,
                available: document?.availableTrucks,
                delayed: (document?.tripProgress ?? []).filter(({ overdueDays }) => (overdueDays ?? 0) > 0),
                trucks,
                now,
              })
            : null
        }
        parked={isParked}
        onClose={() => showKind(null)}
        onOpenDetails={({ plate, tripId }) => {
          setParked(true);
          onOpen(tripId ? buildTripTarget(plate, tripId) : buildGpsTarget(plate));
        }}
      />
    </CommandCenterReloadContext>
  );
}
