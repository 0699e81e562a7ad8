import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import {
  ALL_CUSTOMERS_FILTER_ID,
  buildMissingInvoiceCustomerFilterOptions,
  filterMissingInvoiceDisplayRowsByCustomer,
  type MissingInvoiceDisplayRow,
  missingGoReturnInvoiceDisplayRows,
} from '@/records/invoices/route-invoices/missingInvoiceRows';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { buildCustomerNameIndex } from '../finding/tripSummaries';
import { sortNewestFirst } from '../records/rowDisplay';
import type { TripsScreenState } from '../screen/tripsScreenState';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { invoiceCheckMessage } from './invoiceCheck';
import { MissingInvoiceRow } from './MissingInvoiceRow';
import { exportMissingInvoices } from './missingInvoiceExport';

type Rows = readonly MissingInvoiceDisplayRow[];

const MOST_ROWS = 30;

/** Active going and return routes without an invoice, which can be created here. */
export function MissingInvoiceCard() {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const { isOpen, customerId } = useTripsState(({ unbilledList }) => unbilledList);
  const phase = useTripsState(({ loadPhase }) => loadPhase);
  const customers = useTripsState(({ lists }) => lists.customers);
  // While the lists reload, the last complete list stays on screen, together with a form that is open in it.
  const routes = useTripsState(
    (state, { derived }) => derived.missingInvoiceRoutes(state) ?? state.unbilledRoutes ?? NONE,
  );
  const saved = useTripsState(({ forms }) => forms.savedInvoices);

  const rows = missingGoReturnInvoiceDisplayRows(sortNewestFirst(routes));
  const names = buildCustomerNameIndex(customers);
  const shown = filterMissingInvoiceDisplayRowsByCustomer(rows, customerId, ALL_CUSTOMERS_FILTER_ID, names);
  const count = customerId === ALL_CUSTOMERS_FILTER_ID ? `${rows.length}` : `${shown.length} / ${rows.length}`;
  const isReady = phase === 'ready';
  const hasRows = rows.length > 0;
  return (
    <View style={[styles.innerCard, layout.card]}>
      <View style={layout.header}>
        <Text style={[styles.title, layout.title]}>
          {`GO/RETURN Routes Missing Invoice (active)${isReady ? ` (${count})` : phase === 'loading' ? ' · Checking…' : ''}`}
        </Text>
        {hasRows && (
          <ActionButton
            label={isOpen ? 'Hide list' : 'Show list'}
            tone="quiet"
            style={layout.toggle}
            onPress={() => writeList(viewModel, { isOpen: !isOpen })}
          />
        )}
      </View>
      {[...saved].map(([routeId, number]) => (
        <Text
          key={routeId}
          accessibilityLiveRegion="polite"
          style={[styles.text, styles.good]}
        >{`Invoice ${number} saved.`}</Text>
      ))}
      {!(hasRows && (isReady || phase === 'loading')) && (
        <Text style={styles.muted}>{invoiceCheckMessage(phase, rows.length)}</Text>
      )}
      {hasRows && !isOpen && (
        <Text style={styles.muted}>{`Tap "Show list" to expand the ${rows.length} routes without invoices.`}</Text>
      )}
      {hasRows && isOpen && (
        <>
          <ListTools rows={shown} />
          {shown.length === 0 && <Text style={styles.muted}>Hakuna route za mteja huyu bila invoice.</Text>}
          {shown.slice(0, MOST_ROWS).map((row) => (
            <MissingInvoiceRow key={row.routeId} {...row} />
          ))}
          {shown.length > MOST_ROWS && (
            <Text style={styles.muted}>{`${MOST_ROWS} of ${shown.length} are shown. Exports have them all.`}</Text>
          )}
        </>
      )}
    </View>
  );
}

const NONE: TripsScreenState['lists']['routes'] = [];

function writeList(
  viewModel: ReturnType<typeof useTripsViewModel>,
  change: Partial<TripsScreenState['unbilledList']>,
): void {
  viewModel.write(({ unbilledList }) => ({ unbilledList: { ...unbilledList, ...change } }));
}

/** The filter by customer and the export buttons. */
function ListTools({ rows }: { readonly rows: Rows }) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const { customerId, customerText } = useTripsState(({ unbilledList }) => unbilledList);
  const routes = useTripsState(({ unbilledRoutes }) => unbilledRoutes ?? NONE);
  const options = buildMissingInvoiceCustomerFilterOptions(
    routes,
    useTripsState(({ lists }) => lists.customers),
  );
  const isAll = customerId === ALL_CUSTOMERS_FILTER_ID;
  const chosen = isAll ? null : (options.find(({ id }) => id === customerId) ?? null);
  const share = (format: 'PDF' | 'Excel') => exportMissingInvoices(format, rows, isAll ? null : customerText);
  return (
    <>
      <Text style={styles.muted}>Chagua mteja kuchuja orodha. PDF: muhtasari; Excel: maelezo yote ya kila route.</Text>
      <View style={layout.tools}>
        <View style={layout.customer}>
          <TypeaheadSelect
            takesNamed={false}
            label={null}
            placeholder="Chagua mteja au Acha wote…"
            showInitialOnFocus
            nativePresentation="inline"
            value={customerText}
            chosen={chosen}
            options={options}
            onChangeText={(text) =>
              writeList(viewModel, { customerText: text, ...(!text.trim() && { customerId: ALL_CUSTOMERS_FILTER_ID }) })
            }
            onSelect={({ id, label }) => writeList(viewModel, { customerId: String(id), customerText: label })}
          />
        </View>
        <ExportButton label="Export PDF" onPress={() => share('PDF')} />
        <ExportButton label="Export Excel" onPress={() => share('Excel')} />
      </View>
    </>
  );
}

const layout = StyleSheet.create({
  card: { marginHorizontal: PREMIUM_SPACE.md, marginBottom: PREMIUM_SPACE.md },
  header: { flexDirection: 'row', alignItems: 'center', columnGap: PREMIUM_SPACE.md },
  title: { flex: 1 },
  toggle: { minHeight: 44, paddingHorizontal: PREMIUM_SPACE.sm },
  tools: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm, zIndex: 1 },
  customer: { flexGrow: 1, flexBasis: 240, maxWidth: 420 },
});
