/*
 * Renders the pickers for a bill that concerns one truck: first the truck, then its route, then
 * the customer's invoice unless the kind is `supplier`. A choice in one picker becomes a draft
 * change made by a helper such as `chooseTruck` or `buildExpenseRouteChange`, and the new draft
 * flows back into the pickers. The chosen truck narrows the route options, and the chosen route
 * decides which invoices the last picker is asked for.
 */
import { Text } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { getExpenseRoutes, hasLoadedAllRoutes } from '@/finance/expenses/route/expenseRoutes';
import { RouteInvoicePicker } from '@/finance/expenses/route/RouteInvoicePicker';
import {
  buildExpenseInvoiceChange,
  buildExpenseRouteChange,
  joinRouteChoiceLabel,
} from '@/finance/expenses/route/routeExpenseDraft';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { readOpenRouteInvoiceNumber } from '@/records/routes/openRouteLabels';
import { buildExpenseRoutePickOptions, buildExpenseTruckPickOptions } from '@/records/routes/routePickOptions';
import {
  readRouteFromToCorridor,
  readRouteRowDateRange,
  readRouteRowStatusLabel,
  resolveOpenTrackingRowRouteId,
} from '@/records/tracking/trackingFacts';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { acceptPastedId, buildRouteChoice, chooseTruck } from './supplierExpenseDraft';
import { useSupplierExpenseForm } from './useSupplierExpenseForm';

/**
 * Shared by the truck and route pickers. It is spread first, so that props written after it win
 * over these defaults.
 */
const PICKER = { ...FORM_TYPEAHEAD_PROPS, maxVisible: 30, showInitialOnFocus: true };

/** The truck and route of a single bill, and the customer's invoice that it is taken off. */
export function OneTruck({ supplier }: { readonly supplier: Row }) {
  // The helpers below get the whole `draft` and return a change to it, so they must be given the
  // draft of the current render.
  const { draft, errors, form } = useSupplierExpenseForm(supplier);
  const styles = useStyles(buildPaymentStyles);
  const routes = useListState(getExpenseRoutes);
  // Goes to both pickers as `takesNamed`, so a typed name is treated differently once the routes
  // have loaded completely: before that, the list may still lack the match.
  const isWhole = useListState(hasLoadedAllRoutes);
  const { truck_filter_id, truck_query, route_id, invoice_id, invoice_pick_query } = draft;
  // An invoice in another currency gets an empty deduction, because the bill's amount can't be
  // subtracted from it without a conversion.
  const isSameCurrency = draft.invoice_currency === draft.expense_currency;
  // A separate credit counts for the kind `invoice` alone. There, a credit of 50 on a bill of 80
  // deducts 50, and an empty credit falls back to 80. For a customer's bill this is empty, so the
  // deduction is the amount, even if the draft still holds a credit.
  const credit = draft.kind === 'invoice' ? draft.invoice_credit_amount : '';
  return (
    <>
      <TypeaheadSelect
        {...PICKER}
        {...choicePickerProps({ id: truck_filter_id, label: truck_query }, (truck) =>
          form.updateDraft(chooseTruck(draft, truck, routes)),
        )}
        label="Truck"
        placeholder="Chagua lori / Search truck…"
        hint="Onyesha: GOING/RETURN · from → to · Invoice #."
        options={buildExpenseTruckPickOptions(routes)}
        takesNamed={isWhole}
      />
      <TypeaheadSelect
        {...PICKER}
        {...choicePickerProps(buildRouteChoice(draft, routes), (route) =>
          form.updateDraft(buildExpenseRouteChange(draft, acceptPastedId(route))),
        )}
        onSelect={(option) =>
          form.updateDraft(buildExpenseRouteChange(draft, joinRouteChoiceLabel({ ...option, id: String(option.id) })))
        }
        label="Truck & route"
        placeholder="Chagua route / Search truck & route…"
        hint="Open na closed: GOING/RETURN · from → to · 📅 dates."
        options={buildExpenseRoutePickOptions(routes, truck_filter_id || truck_query)}
        takesNamed={isWhole}
        error={errors.route_id}
      />
      {route_id !== '' && (
        <Text selectable style={styles.hint}>
          {routeFacts(route_id, routes)}
        </Text>
      )}
      {draft.kind !== 'supplier' && (
        <RouteInvoicePicker
          label="Invoice"
          placeholder="Chagua invoice ya mteja"
          routeId={route_id}
          value={{ id: invoice_id, label: invoice_pick_query }}
          onChange={(typed) => {
            // Text typed or pasted into the field takes this path and changes just the id and
            // label. An invoice picked from the list goes through `buildExpenseInvoiceChange`
            // instead, which gets the whole invoice.
            const { id, label } = acceptPastedId(typed);
            form.updateDraft({ invoice_id: id, invoice_pick_query: label });
          }}
          onPick={(invoice) => form.updateDraft(buildExpenseInvoiceChange(draft, invoice))}
          deduction={isSameCurrency ? credit || draft.amount : ''}
          error={errors.invoice_id}
        />
      )}
    </>
  );
}

/**
 * Sums up the chosen route in one line of text below the picker. An id that matches none of the
 * loaded routes gives an empty text.
 */
function routeFacts(id: string, routes: readonly JsonRecord[]): string {
  // Compares the id that `resolveOpenTrackingRowRouteId` reads from a row, not `row.id`, as that
  // is how batch lines get their route id too.
  const route = routes.find((row) => resolveOpenTrackingRowRouteId(row) === id);
  if (!route) return '';
  const { start, end } = readRouteRowDateRange(route);
  const invoice = readOpenRouteInvoiceNumber(route);
  const corridor = readRouteFromToCorridor(route);
  // Missing facts are handed over as blanks. One known date is enough for the dates part: a start
  // of 2026-03-03 without an end reads "Dates: 2026-03-03 → ?".
  return joinFilled(
    [
      corridor && `Route: ${corridor}`,
      (start || end) && `Dates: ${start || '?'} → ${end || '?'}`,
      readRouteRowStatusLabel(route),
      invoice && `Invoice: ${invoice}`,
    ],
    ' · ',
  );
}
