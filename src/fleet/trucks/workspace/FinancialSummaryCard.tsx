/*
 * Shows the truck's revenue, expenses and profit for the chosen dates or for all dates. The TZS
 * figures are finished totals from the truck workspace and are only displayed here, while the USD
 * figures are summed from the listed invoices and route expenses. The two currencies are never
 * added together. Notes explain when the profit isn't final and when a total has no lines to back
 * it up.
 */
import { Text, View } from 'react-native';

import { formatDeviceNumber } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { Money } from './Money';
import { isProfitProvisional, sumStoredUsd } from './truckView';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckWorkspace } from './useTruckWorkspace';

const NO_LINES =
  'Jumla ni ya indirect zilizohesabiwa kwa lori hili kwenye mfumo. Orodha ya kina bado haijapatikana; jaribu pakia upya.';
const EXPLAINED =
  'TZS and USD are shown separately. USD rows appear only when amounts were stored in USD — missing historical USD is not converted. Faida ya safari = mapato − matumizi ya route. Faida (kamili) = hiyo − indirect (monthly). Mapato/matumizi ya kibinafsi ya mwenye hayajumuishwi hapa — zinaonekana kwenye moduli za mwenye.';

export function FinancialSummaryCard() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view } = useTruckWorkspace();
  const { totals, period, lists, file } = view;
  // Without a period, the heading says that all dates count, and the sentence below adds that the
  // totals match the truck list. With a period that addition is left out.
  const scope = period ? 'Selected date range · TZS' : 'All dates · TZS';
  // True only when the indirect lines have loaded, turned out empty, and still have a total above
  // zero. While they haven't loaded, the length is undefined and not 0, so the note doesn't appear
  // too early. A chosen period turns it off as well.
  const lacksLines = !period && file.indirectExpenses?.length === 0 && (totals?.totalIndirect ?? 0) > 0;
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Financial summary
      </Text>
      <Text style={styles.muted}>
        {`${scope} route invoices, route expenses, and monthly indirect.${period ? '' : ' Same totals as the truck list.'}`}
      </Text>
      {isProfitProvisional(view) && (
        <Text style={[styles.text, styles.warning]}>Profit is provisional while a trip is open.</Text>
      )}
      <Money label="Trip revenue (TZS): " amount={totals?.tripInvoice} />
      <Money label="Route expenses (TZS): " amount={totals?.routeExpense} />
      <Money label="Trip profit (TZS): " amount={totals?.tripProfit} isProfit />
      <Money label="Indirect / monthly (TZS): " amount={totals?.totalIndirect} />
      {lacksLines && <Text style={styles.muted}>{NO_LINES}</Text>}
      <Money label="Net profit (TZS): " amount={totals?.truckNetProfit} isProfit large />
      <Dollars label="Trip revenue" amount={sumStoredUsd(lists.invoices).total} />
      <Dollars label="Route expenses" amount={sumStoredUsd(lists.expenses).total} />
      <ExpandableDetails label="How we calculate these figures">
        <Text style={styles.muted}>{EXPLAINED}</Text>
      </ExpandableDetails>
    </View>
  );
}

/**
 * Shows nothing for a sum of 0, so a truck without stored USD amounts has no USD lines. The
 * comparison yields false and not the number 0, which React Native would try to render as text
 * outside a Text element.
 */
function Dollars({ label, amount }: { readonly label: string; readonly amount: number }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  return (
    amount > 0 && <Text style={styles.text}>{`${label} (USD, stored): ${formatDeviceNumber(amount, 0, 2)} USD`}</Text>
  );
}
