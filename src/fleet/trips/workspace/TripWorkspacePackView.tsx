import { StyleSheet, Text, View } from 'react-native';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { Fact } from '../cards/Fact';
import { RouteExpenseReviewCard } from '../expenses/RouteExpenseReviewCard';
import { createPremiumStyles } from '../screen/tripsStyles';
import { CompactRouteCard } from './CompactRouteCard';
import { readCompactRoute, readRouteType } from './compactRoute';
import { DuzadezozWorkspaceTabs } from './DuzadezozWorkspaceTabs';
import type { TimelineEventLine } from './timeline';
import { presentWorkspacePack, type WorkspacePackTexts } from './workspacePack';

interface TripWorkspaceProps {
  formatMoney(amount: number): string;
  readonly onViewExpense?: (expenseId: string) => void;
  readonly onAddExpense?: (routeId: string) => void;
  readonly onAddInvoice?: (routeId: string) => void;
  readonly onViewInvoice?: (routeId: string) => void;
}

interface TripWorkspacePackViewProps extends TripWorkspaceProps {
  /** The server's summary of the trip; null until it has loaded. */
  readonly pack: JsonRecord | null;
  readonly loading: boolean;
  readonly tab: string;
  onTab(tab: string): void;
}

export function TripWorkspacePackView({ pack, loading, tab, onTab, ...props }: TripWorkspacePackViewProps) {
  const styles = useStyles(createPremiumStyles);
  if (!pack) {
    const text = loading
      ? 'Loading workspace… totals are not zero until this finishes.'
      : 'Timeline and actions load inside this trip.';
    return <Text style={styles.muted}>{text}</Text>;
  }
  return (
    <View style={layout.gap}>
      <DuzadezozWorkspaceTabs value={tab} onChange={onTab} />
      <TabContent tab={tab} texts={presentWorkspacePack(pack, props.formatMoney)} {...props} />
    </View>
  );
}

interface TabProps extends TripWorkspaceProps {
  readonly texts: WorkspacePackTexts;
}

function TabContent({ tab, ...props }: TabProps & { readonly tab: string }) {
  const styles = useStyles(createPremiumStyles);
  const { texts } = props;
  switch (tab) {
    case 'Expenses':
      return <Expenses {...props} />;
    case 'Invoices':
      return <Text style={[styles.text, styles.figure]}>{texts.invoices}</Text>;
    case 'Documents':
      return <Lines lines={texts.documents} none="No missing or expired compliance documents on this trip." />;
    case 'Summary':
      return <Summary texts={texts} />;
    default:
      return <Routes {...props} />;
  }
}

function Routes({ texts: { routes }, ...props }: TabProps) {
  const styles = useStyles(createPremiumStyles);
  if (routes.length === 0) {
    return <Text style={styles.muted}>No going, return or service route is on this trip yet.</Text>;
  }
  return (
    <>
      <Text style={styles.muted}>
        Going, Return and Service stay on this trip. Tracking, documents and money are separate tabs.
      </Text>
      <View style={styles.grid}>
        {routes.map((route, place) => (
          <View key={fieldText(route.id) || place} style={[styles.innerCard, styles.cell]}>
            <PackRoute route={route} {...props} />
          </View>
        ))}
      </View>
    </>
  );
}

function PackRoute({ route, formatMoney, ...actions }: TripWorkspaceProps & { readonly route: JsonRecord }) {
  const id = fieldText(route.id);
  const isInvoiced = route.invoiced === true || readCompactRoute(route).invoiceCount > 0;
  const isService = readRouteType(route) === 'service';
  const withId = (act: ((routeId: string) => void) | undefined) => (act && id ? () => act(id) : undefined);
  const onAddExpense = withId(actions.onAddExpense);
  const onAddInvoice = withId(actions.onAddInvoice);
  return (
    <CompactRouteCard
      route={route}
      formatMoney={formatMoney}
      canAddExpense={onAddExpense !== undefined}
      canAddInvoice={onAddInvoice !== undefined && !isInvoiced && !isService}
      invoiceDisabledReason={isInvoiced && !isService ? 'This route already has an invoice.' : undefined}
      onAddExpense={onAddExpense}
      onAddInvoice={onAddInvoice}
      onViewInvoice={isInvoiced ? withId(actions.onViewInvoice) : undefined}
    />
  );
}

function Expenses({ texts: { expenses }, onViewExpense }: TabProps) {
  const styles = useStyles(createPremiumStyles);
  if (expenses.length === 0) {
    return <Text style={styles.muted}>No unpaid or pending expenses on this trip’s routes.</Text>;
  }
  return (
    <View style={styles.grid}>
      {expenses.map(({ key, record, expenseId }, index) => (
        <View key={key} style={styles.cell}>
          <RouteExpenseReviewCard
            expense={record}
            index={index}
            allowView={expenseId !== null}
            onView={expenseId !== null && onViewExpense ? () => onViewExpense(expenseId) : undefined}
          />
        </View>
      ))}
    </View>
  );
}

function Summary({ texts }: Pick<TabProps, 'texts'>) {
  const styles = useStyles(createPremiumStyles);
  return (
    <>
      <View style={styles.grid}>
        <View style={styles.cell}>
          <Text style={styles.section}>Timeline</Text>
          <Lines lines={texts.timeline} none="No going or return route is on the timeline." />
        </View>
        <View style={styles.cell}>
          <Text style={styles.section}>Financial summary (this trip’s routes)</Text>
          {texts.money.map(({ label, value }) => (
            <Fact key={label} label={label} value={value} />
          ))}
          <Text style={styles.muted}>{texts.overheadNote}</Text>
        </View>
        <View style={styles.cell}>
          <Text style={styles.section}>GPS</Text>
          <Lines lines={texts.gps} none="No GPS warning on this trip." />
          {texts.other.length > 0 && (
            <>
              <Text style={styles.section}>Other actions</Text>
              <Lines lines={texts.other} />
            </>
          )}
        </View>
      </View>
      <ExpandableDetails openLabel="Hide details">
        {texts.details.length === 0 && <Text style={styles.muted}>No extra technical fields on this trip.</Text>}
        {texts.details.map((detail, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two lines may have the same text, and they have no ids
          <Text key={place} selectable style={styles.muted}>
            {detail}
          </Text>
        ))}
      </ExpandableDetails>
    </>
  );
}

function Lines({ lines, none }: { readonly lines: readonly TimelineEventLine[]; readonly none?: string }) {
  const styles = useStyles(createPremiumStyles);
  if (lines.length === 0) return none && <Text style={styles.muted}>{none}</Text>;
  return lines.map(({ key, line }) => (
    <Text key={key} style={styles.text}>
      {line}
    </Text>
  ));
}

const layout = StyleSheet.create({
  gap: { gap: PREMIUM_SPACE.sm },
});
