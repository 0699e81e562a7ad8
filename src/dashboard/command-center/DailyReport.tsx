import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { DailyFleetReport } from '@/records/command-center/payload';
import { briefingValue } from './attention';
import { Counts } from './Count';
import { createPremiumStyles } from './commandCenterStyles';

export function BriefingLine({ report }: { readonly report: DailyFleetReport | undefined }) {
  const styles = useStyles(createPremiumStyles);
  if (!report || report.status === 'restricted') return null;
  if (report.status !== 'ok') {
    return <Text style={styles.hint}>Daily CEO briefing did not finish. Counts are not available.</Text>;
  }
  const figures = TILES.map(([label, name]) => `${label} ${briefingValue(report[name])}`);
  return <Text style={styles.hint}>{`Daily CEO briefing · ${figures.join(' · ')}`}</Text>;
}

const TILES = [
  ['Moving', 'moving', 'moving'],
  ['Stopped', 'stopped', 'stopped'],
  ['Offline', 'offline', 'offline'],
  ['Delayed', 'delayed', 'delayed'],
  ['Available', 'available', 'available'],
  ['Documents', 'documentAlerts', 'reportDocuments'],
] as const;

export type DailyReportTile = (typeof TILES)[number][2];

interface DailyReportCardProps {
  readonly report: DailyFleetReport | undefined;
  /** What is open: trucks of one kind, such as "moving", or a list. */
  readonly focus: string | null;
  onSelect(tile: DailyReportTile): void;
}

export function DailyReportCard({ report, focus, onSelect }: DailyReportCardProps) {
  const styles = useStyles(createPremiumStyles);
  if (!report?.status) return null;
  const { status, note } = report;
  return (
    <View style={styles.block}>
      <Text role="heading" style={styles.heading}>
        Daily fleet report
      </Text>
      {status === 'restricted' && (
        <Text style={styles.hint}>{note || 'This report is not included for your role.'}</Text>
      )}
      {status === 'unavailable' && (
        <Text style={styles.unavailable}>The daily fleet report did not finish. Blank counts are not a clear day.</Text>
      )}
      {status !== 'restricted' && status !== 'unavailable' && (
        <>
          <Text style={styles.hint}>
            {`${note || 'Counts use the GPS and trip rows returned for this sign-in.'} The Moving, Stopped, and Offline tiles above count the same moment. Overspeed and night are extra alerts.`}
          </Text>
          <Counts
            counts={TILES.map(([label, name, tile]) => ({
              label,
              value: report[name] ?? '—',
              selected: focus === tile,
              onPress: () => onSelect(tile),
            }))}
          />
        </>
      )}
    </View>
  );
}
