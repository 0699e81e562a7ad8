import { Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { FigureBox } from '../FigureBox';
import type { DashboardData } from '../load/dashboardData';
import type { DashboardRequest } from '../load/mergedDashboardData';
import { TRANSFER_SOURCES } from '../load/mergeTransfers';
import { useCeoSummary, useDashboardLists } from '../load/useDashboardLists';
import type { OpenModuleFromHome } from '../openModuleFromHome';
import { buildOperationsSummaryCards } from './operationsSummary';

const READS: readonly DashboardRequest[] = ['truckOwners', 'routesWithoutInvoice'];
const READS_WITH_TRANSFERS: readonly DashboardRequest[] = [...READS, ...TRANSFER_SOURCES];

interface OperationsSummaryCardsProps {
  readonly data: DashboardData;
  readonly onOpen: OpenModuleFromHome;
}

/** The number of invoices, trips, routes and so on, followed by all other figures from the server. */
export function OperationsSummaryCards({ data, onOpen }: OperationsSummaryCardsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { stockDashMinWidthPct: basis } = useLayoutBreakpoint();
  // Contains the number of unpaid invoices.
  useCeoSummary();
  // If the server doesn't count the transfers, we do.
  useDashboardLists(data.transferActivityCount === null ? READS_WITH_TRANSFERS : READS);
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Muhtasari wa operesheni
      </Text>
      <Text style={styles.hint}>Idadi kutoka data iliyopakiwa (inalingana na simu yako / mtandao).</Text>
      <View style={[styles.row, { alignItems: 'stretch' }]}>
        {buildOperationsSummaryCards(data).map(({ key, title, value, opens }) => (
          <FigureBox
            key={key}
            label={title}
            text={value}
            basis={basis}
            {...(opens && { link: 'Gusa kuona orodha kamili →', onPress: () => onOpen(opens) })}
          />
        ))}
      </View>
      {data.cards.length === 0 && <Text style={styles.hint}>Hakuna takwimu nyingine.</Text>}
      <View style={[styles.row, { alignItems: 'stretch' }]}>
        {data.cards.map(({ title, value }) => (
          <FigureBox key={`${title} ${value}`} label={title} text={value} basis={basis} />
        ))}
      </View>
    </View>
  );
}
