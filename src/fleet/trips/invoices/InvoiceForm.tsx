/*
 * Shows the fields for a route's invoice and the button that saves it. The typed values live in
 * the view model's `forms`, not in this component, so they survive when the form is removed from
 * the screen. Each edit goes through `change` into that draft and comes back as the field's value.
 * Pressing the button hands the route to `createRouteInvoice`, which reads the draft from the view
 * model again. The same form serves a route's own details and the list of missing invoices, where
 * `isListed` changes its wording and scroll target.
 */
import { Text, View } from 'react-native';

import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';

import { useScrollTarget } from '../cards/useScrollTarget';
import type { FormListName } from '../data/tripsPayload';
import { ChoiceField } from '../forms/ChoiceField';
import { FormArea, FormButtons, FormField } from '../forms/FormArea';
import { LoadFormLists } from '../forms/LoadFormLists';
import { invoicePersonOptions } from '../forms/pickerOptions';
import { getRunningTripChange } from '../forms/sendTripChange';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import {
  createRouteInvoice,
  type InvoiceRouteProps,
  invoiceChangeKey,
  invoiceFormId,
  updateRouteInvoiceDraft,
} from './invoiceFormActions';

/**
 * `route` and `routeId` are passed on unchanged when saving. The values to save aren't props, as
 * they come from the shared draft.
 */
interface InvoiceFormProps extends InvoiceRouteProps {
  /** In the list of missing invoices, the fields have longer explanations. */
  readonly isListed?: boolean;
}

/**
 * Kept outside the component so that `LoadFormLists` gets the same array on every render.
 */
const LISTS: readonly FormListName[] = ['invoicePersons'];
/**
 * The ids are the values stored in `invoice_type`, and the form compares them with 'usd' and 'tzs'
 * below. Change them together.
 */
const CURRENCIES = [
  { id: 'tzs', label: 'TZS' },
  { id: 'usd', label: 'USD' },
] as const;
/**
 * Tells the user in Swahili that this is the number of seats or items on the invoice, normally 1.
 * Shown only in the list of missing invoices.
 */
const QUANTITY_HINT = 'Nambari ya viti/vitu unavyohusisha kwenye invoice hii (kawaida 1).';
/**
 * The Swahili part says that the rate is sent along with the quantity and that the amount above is
 * the total payment. This matches the form, which never multiplies quantity by rate: an amount of
 * 500,000 stays the same whatever is typed in the other two fields.
 */
const RATE_HINT =
  'Kigezo kinachotumwa pamoja na idadi; kiasi kilicho juu ni jumla ya malipo. Leave blank if you do not use a rate. Saving does not record a receipt or payment.';
const BLANK = 'Leave blank unless needed';

/**
 * `isListed` is taken out, so `of` holds just the route and its id, as `createRouteInvoice`
 * expects.
 */
export function InvoiceForm({ isListed = false, ...of }: InvoiceFormProps) {
  const viewModel = useTripsViewModel();
  // This id must equal the one that `openInvoiceForm` writes to `pendingRevealId`. It includes
  // `isListed` because the form for one route can be on screen twice, and the two need different
  // targets.
  const area = useScrollTarget(invoiceFormId(of.routeId, isListed));
  const field = useStyles(buildFieldStyles);
  const persons = useTripsState(({ lists }) => lists.invoicePersons);
  const { invoice, invoiceErrors: errors } = useTripsState(({ forms }) => forms);
  // The name of the running change, or an empty string. The save button shows progress only for
  // this route's invoice, but it's disabled during any trip change, since they're sent one at a
  // time.
  const busy = useTripsState(getRunningTripChange);
  // Takes just the fields that changed. The others keep their values, and
  // `updateRouteInvoiceDraft` also updates the field errors.
  const change = (typed: Parameters<typeof updateRouteInvoiceDraft>[1]) => updateRouteInvoiceDraft(viewModel, typed);
  // An invoice in USD needs a second amount in TZS, so its field appears only then. Switching back
  // to TZS empties `amount_tzs`, because otherwise a value that the user can no longer see would
  // stay in the draft. Switching to USD leaves the other fields alone.
  const isUsd = invoice.invoice_type === 'usd';
  const currency = isUsd ? 'USD' : 'TZS';
  // Amounts, quantity and rate are formatted on each keystroke before they're stored, so the draft
  // holds the same text that the field shows. The save button doesn't wait for complete input:
  // missing or wrong values are reported after it's pressed.
  return (
    <View ref={area}>
      <FormArea>
        <LoadFormLists names={LISTS} />
        <FormField wide>
          <ChoiceField
            label="Issuing Registration Name"
            placeholder="Issuing Registration Name…"
            hint={isListed ? 'Chagua jina lililo kwenye orodha.' : undefined}
            options={invoicePersonOptions(persons)}
            choice={{ id: invoice.invoice_person, label: invoice.invoice_person_label }}
            error={errors.invoice_person}
            onChoose={({ id, label }) => change({ invoice_person: id, invoice_person_label: label })}
          />
        </FormField>
        <FormField>
          <FormTextField
            label="Invoice number"
            value={invoice.invoice_number}
            error={errors.invoice_number}
            autoCapitalize="characters"
            autoCorrect={false}
            onChangeText={(invoice_number) => change({ invoice_number })}
          />
        </FormField>
        <FormField>
          <CompactChoiceRow
            label="Currency"
            value={invoice.invoice_type}
            options={CURRENCIES}
            onChange={(invoice_type) => change({ invoice_type, ...(invoice_type === 'tzs' && { amount_tzs: '' }) })}
          />
        </FormField>
        <FormField>
          <FormTextField
            label={isListed ? `Kiasi (${currency})` : `Amount ${currency}`}
            value={invoice.amount}
            error={errors.amount}
            number="whole"
            onChangeText={(amount) => change({ amount: formatWholeAmountTyping(amount) })}
          />
          {isListed && <Text style={field.hint}>{`Kiasi unachoingiza ni kwa ${currency}.`}</Text>}
        </FormField>
        {isUsd && (
          <FormField>
            <FormTextField
              label="Amount (TZS) *"
              placeholder="Amount TZS"
              value={invoice.amount_tzs}
              error={errors.amount_tzs}
              number="whole"
              onChangeText={(amount_tzs) => change({ amount_tzs: formatWholeAmountTyping(amount_tzs) })}
            />
          </FormField>
        )}
        <FormField>
          <DatePickField
            label={isListed ? 'Tarehe ya invoice' : 'Invoice date'}
            value={invoice.invoice_date}
            error={errors.invoice_date}
            onChange={(invoice_date) => change({ invoice_date })}
          />
        </FormField>
        <FormField>
          <FormTextField
            label={isListed ? 'Idadi (quantity)' : 'Quantity'}
            placeholder={isListed ? BLANK : undefined}
            value={invoice.quantity}
            error={errors.quantity}
            number="whole"
            onChangeText={(quantity) => change({ quantity: formatWholeAmountTyping(quantity) })}
          />
          {isListed && <Text style={field.hint}>{QUANTITY_HINT}</Text>}
        </FormField>
        <FormField wide={isListed}>
          <FormTextField
            label={isListed ? 'Kiwango (rate)' : 'Rate'}
            placeholder={isListed ? BLANK : undefined}
            value={invoice.rate}
            error={errors.rate}
            number="quantity"
            onChangeText={(rate) => change({ rate: formatDecimalAmountTyping(rate, 6) })}
          />
          {isListed && <Text style={field.hint}>{RATE_HINT}</Text>}
        </FormField>
        <FormButtons>
          <ActionButton
            label="Save Invoice"
            busy={busy === invoiceChangeKey(of.routeId)}
            disabled={busy !== ''}
            onPress={() => void createRouteInvoice(viewModel, of)}
          />
        </FormButtons>
      </FormArea>
    </View>
  );
}
