/*
 * Lays out the secondary part of the command center from one payload, which may be null. The
 * payload, clock, card state and open handler are bundled once and spread into the server and
 * exception sections, so both work from the same values. The access level gates the server
 * sections and the insights, while search, reviews and exceptions depend only on their data.
 */
import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { OpenTargetHandler } from '@/navigation/opening/openTargets';
import type { DocumentExpiryRow } from '@/records/command-center/payload';
import { BusinessUpgradesView } from '../analysis/BusinessUpgradesView';
import { CommandCenterInsightsView } from '../analysis/CommandCenterInsightsView';
import { CommandCenterReviewsView } from '../analysis/CommandCenterReviewsView';
import { createPremiumStyles } from '../commandCenterStyles';
import type { CommandCenterState } from '../useCommandCenter';
import type { CommandCenterPreferences, CommandCenterSectionTitle } from '../useCommandCenterPreferences';
import { ExceptionSections } from './ExceptionSections';
import { FleetSearch } from './FleetSearch';
import { ServerSections } from './ServerSections';
import type { SecondaryAnalysisState } from './useSecondaryAnalysisState';

interface SecondaryAnalysisProps {
  readonly center: CommandCenterState;
  readonly documents: readonly DocumentExpiryRow[];
  readonly preferences: CommandCenterPreferences;
  readonly state: SecondaryAnalysisState;
  readonly now: number;
  readonly onOpen: OpenTargetHandler;
}

export function SecondaryAnalysis({ center, documents, preferences, state, now, onOpen }: SecondaryAnalysisProps) {
  const styles = useStyles(createPremiumStyles);
  const data = center.document;
  // Ties a section's title, collapsed flag and toggle to the same title, so a section can't show
  // one title and fold another.
  const bind = (title: CommandCenterSectionTitle) => ({
    title,
    collapsed: preferences.collapsed.includes(title),
    onToggle: () => preferences.toggleSection(title),
  });
  const sections = data && { data, now, state, onOpen, bind };
  // Access of 'none' hides the server sections and insights although a payload is there. The null
  // check also narrows the type of data for the insights view.
  const isAllowed = data !== null && data.access !== 'none';
  return (
    <View style={styles.block}>
      {data?.fleetIndex && <FleetSearch {...state} rows={data.fleetIndex} onOpen={onOpen} />}
      {sections && isAllowed && <ServerSections {...sections} />}
      {isAllowed && <CommandCenterInsightsView data={data} onOpen={onOpen} />}
      <BusinessUpgradesView />
      {data?.reviews && <CommandCenterReviewsView reviews={data.reviews} onOpen={onOpen} />}
      {sections && <ExceptionSections {...sections} documents={documents} />}
    </View>
  );
}
