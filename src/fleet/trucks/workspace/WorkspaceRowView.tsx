/*
 * Draws one row of a truck's workspace list. The row's `type` picks the content in `contentOf`,
 * and the wrapper gives each of them the same row style. The metrics and salaries rows take
 * nothing from the row itself and read the truck through `useTruckWorkspace` instead. Whether a
 * list is open isn't kept here: a fold row reports the wanted state through `onFold` and looks
 * different only once a new `row` comes in.
 */
import { Pressable, Text, View } from 'react-native';

import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { sumAmounts } from '@/reports/trucks/rowReaders';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { IndirectExpenseRow } from './IndirectExpenseRow';
import { InvoiceCard } from './InvoiceCard';
import { Money } from './Money';
import { TripCard } from './TripCard';
import { TruckRouteExpenseCard } from './TruckRouteExpenseCard';
import type { CollapsibleList, TruckWorkspaceRow } from './truckWorkspaceRows';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckWorkspace } from './useTruckWorkspace';

interface WorkspaceRowViewProps {
  readonly row: TruckWorkspaceRow;
  onFold(list: CollapsibleList, isOpen: boolean): void;
}

/**
 * Completes the toggle's spoken label, because "Ficha" or "Onyesha" alone doesn't say which list
 * it acts on. A closed expenses list is announced as "Onyesha gharama za route".
 */
const SPOKEN: Readonly<Record<CollapsibleList, string>> = {
  invoices: 'orodha ya invoice',
  indirectExpenses: 'indirect expenses',
  expenses: 'gharama za route',
};

export function WorkspaceRowView({ row, onFold }: WorkspaceRowViewProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  return <View style={styles.row}>{contentOf(row, onFold, styles)}</View>;
}

function contentOf(
  row: TruckWorkspaceRow,
  onFold: WorkspaceRowViewProps['onFold'],
  styles: ReturnType<typeof buildTruckWorkspaceStyles>,
) {
  switch (row.type) {
    case 'metrics':
      return <Metrics />;
    case 'salaries':
      return <Salaries />;
    case 'heading':
      return (
        <Text role="heading" style={styles.heading}>
          {row.text}
        </Text>
      );
    case 'group':
      return <Text style={styles.section}>{row.text}</Text>;
    case 'note':
      return <Text style={styles.muted}>{row.text}</Text>;
    case 'fold': {
      // The label names what a press will do, not the current state, so an open list offers
      // "Ficha".
      const label = row.isOpen ? 'Ficha' : 'Onyesha';
      return (
        <View style={styles.line}>
          <Text role="heading" style={styles.heading}>
            {row.text}
          </Text>
          <Pressable
            role="button"
            aria-label={`${label} ${SPOKEN[row.list]}`}
            aria-expanded={row.isOpen}
            onPress={() => onFold(row.list, !row.isOpen)}
            style={FOLD}
          >
            <Text style={styles.stage}>{label}</Text>
          </Pressable>
        </View>
      );
    }
    case 'trip':
      return <TripCard trip={row.trip} place={row.place} />;
    case 'cards':
      return (
        <View style={styles.grid}>
          {row.cells.map(({ row: record, place }) => {
            const key = `${row.key} ${place}`;
            // Whatever is neither invoices nor expenses ends up as an indirect expense, so a
            // further list needs its own check above that last return.
            if (row.list === 'invoices') return <InvoiceCard key={key} invoice={record} place={place} />;
            if (row.list === 'expenses') return <TruckRouteExpenseCard key={key} expense={record} place={place} />;
            return <IndirectExpenseRow key={key} expense={record} place={place} />;
          })}
        </View>
      );
  }
}

/**
 * Keeps the toggle at least 44 by 44, whatever size its text has. `as const` keeps 'center' a
 * literal, which the style type requires.
 */
const FOLD = { minWidth: 44, minHeight: 44, justifyContent: 'center' } as const;

/** The salaries load when the user opens this section. */
function Salaries() {
  const { truckId } = useTruckWorkspace().view;
  const { token } = useAuth();
  // The key binds the section to the truck. Another truck id mounts it anew, so an open section
  // doesn't stay open with the previous truck's content.
  return (
    <ExpandableDetails key={truckId} label="Salaries and monthly costs">
      <AppScreen name="TruckSalaryCosts" props={{ token: token ?? '', truckId }} />
    </ExpandableDetails>
  );
}

function Metrics() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { lists, totals, file } = useTruckWorkspace().view;
  // The listed invoices win over the totals once they add up to more than zero: 300 and 200 show
  // 500, while an empty list shows `totals.tripInvoice`.
  const billed = sumAmounts(lists.invoices);
  // Null means never loaded, so an empty list doesn't count as missing. A load must be running
  // too, otherwise the message would stay after a load that brought nothing.
  const isLoading = file.loads > 0 && [file.invoices, file.expenses, file.transactions].includes(null);
  return (
    <View style={styles.facts}>
      <Text style={[styles.text, styles.figure]}>
        <Text style={styles.muted}>Safari: </Text>
        <Text style={styles.strong}>{file.trips ? lists.trips.length : '—'}</Text>
      </Text>
      <Money label="Mapato / invoices: " amount={billed > 0 ? billed : totals?.tripInvoice} />
      <Money label="Gharama za route: " amount={totals?.routeExpense} />
      {isLoading && <Text style={styles.muted}>Inapakia invoice, route expenses na payment details...</Text>}
    </View>
  );
}
