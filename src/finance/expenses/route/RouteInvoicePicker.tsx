import { useEffect } from 'react';
import { Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import {
  formatSelectedInvoiceSummary,
  patchExpenseFormFromInvoiceRow,
  routeInvoiceRowsToTypeaheadOptions,
} from '@/records/invoices/invoicePicker';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { loadRouteInvoices, routeInvoices } from './routeInvoices';

interface RouteInvoicePickerProps {
  readonly label: string;
  readonly placeholder: string;
  readonly routeId: string;
  readonly value: ListChoice;
  /** Called while the user types. */
  onChange(invoice: ListChoice): void;
  onPick(invoice: JsonRecord): void;
  /** The amount to take off the invoice. Empty if it is typed in another currency than the invoice's. */
  readonly deduction: string;
  readonly error?: string;
}

const NO_INVOICE = 'This route has no invoice.';

/** Also shows what the expense changes in the invoice. */
export function RouteInvoicePicker(props: RouteInvoicePickerProps) {
  const { label, placeholder, routeId, value, onChange, onPick, deduction, error: refusal } = props;
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { rows, status, error } = useListState((open) => routeInvoices(open, routeId));
  const invoice = rows.find(({ id }) => id === value.id);
  // The balance in the label changes with every expense that is taken off the invoice.
  const shown = invoice ? { ...value, label: patchExpenseFormFromInvoiceRow(invoice).invoice_pick_query } : value;
  const isEmpty = routeId !== '' && status === 'ready' && rows.length === 0;
  useEffect(() => void loadRouteInvoices(list, routeId), [list, routeId]);
  return (
    <>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        {...choicePickerProps(shown, onChange)}
        onSelect={({ id }) => {
          const chosen = rows.find((row) => row.id === id);
          if (chosen) onPick(chosen);
        }}
        label={label}
        placeholder={placeholder}
        hint={isEmpty ? NO_INVOICE : 'Onyesha: namba, mteja, jumla, baki.'}
        options={routeInvoiceRowsToTypeaheadOptions(rows)}
        maxVisible={25}
        showInitialOnFocus
        showLoadingWhenEmpty={routeId !== '' && status === 'loading'}
        emptyOptionsHint={routeId ? NO_INVOICE : 'Choose the route first.'}
        error={refusal}
      />
      {error && (
        <View style={styles.row}>
          <Text style={[styles.warning, styles.shrinks]}>{error}</Text>
          <ActionButton label="Retry" tone="quiet" onPress={() => void loadRouteInvoices(list, routeId)} />
        </View>
      )}
      {invoice && (
        <View style={styles.innerBox}>
          {formatSelectedInvoiceSummary(invoice, deduction).map((line) => (
            <Text key={line} style={styles.text}>
              {line}
            </Text>
          ))}
        </View>
      )}
    </>
  );
}
