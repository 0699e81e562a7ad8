import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { FormSection } from './FormSection';
import { ListPicker, OrderSupplierPicker } from './OrderPickers';
import { stockOrderForms } from './saveStockOrder';
import { getCustomerCharge, getSelectedOrderRoute, NO_CHOICE } from './stockOrderForm';
import {
  orderCustomerOptions,
  orderRegistrationNameOptions,
  orderRouteOptions,
  orderTripOptions,
  orderTruckOptions,
} from './stockOrderOptions';

interface SectionProps {
  readonly rowId: string;
}

export function HeadSection({ rowId }: SectionProps) {
  const { draft, errors, form } = useRecordForm(stockOrderForms, rowId);
  const field = { forms: stockOrderForms, rowId };
  return (
    <FormSection title="Maelezo ya agizo">
      <FieldRow>
        <OrderSupplierPicker
          label="Supplier *"
          placeholder="Tafuta supplier…"
          hint="Chagua supplier aliyesajiliwa — andika angalau herufi 2"
          value={draft.supplier}
          onChange={(supplier) => form.updateDraft({ supplier })}
          error={errors.supplier}
        />
        <ListPicker
          from="registrationNames"
          options={orderRegistrationNameOptions}
          label="Mtu wa kuagiza (registration name) *"
          placeholder="Tafuta jina la usajili…"
          hint="This is the Registration Name for this order. Choosing a truck does not replace it with the name in the truck’s record."
          value={draft.person}
          onChange={(person) => form.updateDraft({ person })}
          error={errors.person}
        />
      </FieldRow>
      <FieldRow>
        <FormDate {...field} field="date" label="Tarehe ya agizo *" proposesToday={rowId === NEW_RECORD_ID} />
        <FormText
          {...field}
          field="description"
          label="Maelezo (si lazima)"
          placeholder="Maelezo ya agizo…"
          multiline
        />
      </FieldRow>
    </FormSection>
  );
}

export function TripSection({ rowId }: SectionProps) {
  const { draft, errors, form } = useRecordForm(stockOrderForms, rowId);
  const tripId = draft.trip.id;
  return (
    <FormSection title="Safari & route (direct)">
      <FieldRow>
        <ListPicker
          from="trips"
          options={orderTripOptions}
          label="Safari (trip) *"
          placeholder="Chagua safari…"
          value={draft.trip}
          onChange={(trip) => form.updateDraft({ trip })}
          error={errors.trip}
        />
        <ListPicker
          from="routes"
          options={(routes) => orderRouteOptions(routes, tripId)}
          isEarly={!tripId}
          label="Route *"
          placeholder={tripId ? 'Chagua route ya safari hii…' : 'Chagua safari kwanza'}
          value={
            getSelectedOrderRoute(draft).id
              ? draft.route
              : { ...NO_CHOICE, label: draft.route.id ? '' : draft.route.label }
          }
          onChange={(route) => form.updateDraft({ route: { ...route, tripId } })}
          error={errors.route}
        />
      </FieldRow>
    </FormSection>
  );
}

export function TruckSection({ rowId }: SectionProps) {
  const { draft, errors, form } = useRecordForm(stockOrderForms, rowId);
  return (
    <FormSection title="Lori (indirect)">
      <ListPicker
        from="trucks"
        options={orderTruckOptions}
        label="Lori *"
        placeholder="Chagua nambari ya usajili…"
        value={draft.truck}
        onChange={(truck) => form.updateDraft({ truck })}
        error={errors.truck}
      />
    </FormSection>
  );
}

const WHOSE = [
  { id: 'known', label: 'Chagua mteja aliyesajiliwa' },
  { id: 'new', label: 'Ongeza mteja mpya' },
] as const;

export function CustomerSection({ rowId }: SectionProps) {
  const { draft, errors, form } = useRecordForm(stockOrderForms, rowId);
  const field = { forms: stockOrderForms, rowId };
  return (
    <FormSection title="Mteja (Purchase for Customer)">
      <CompactChoiceRow
        label="Mteja"
        value={draft.isNewCustomer ? 'new' : 'known'}
        options={WHOSE}
        onChange={(id) =>
          form.updateDraft(id === 'new' ? { isNewCustomer: true, customer: NO_CHOICE } : { isNewCustomer: false })
        }
      />
      {draft.isNewCustomer ? (
        <>
          <FieldRow>
            <FormText {...field} field="customerName" label="Jina la mteja *" placeholder="Jina kamili / kampuni" />
            <FormText
              {...field}
              field="customerPhone"
              label="Simu *"
              placeholder="Namba ya simu"
              keyboardType="phone-pad"
            />
            <FormText
              {...field}
              field="customerEmail"
              label="Barua pepe"
              keyboardType="email-address"
              autoCapitalize="none"
            />
          </FieldRow>
          <FormText
            {...field}
            field="customerPlace"
            label="Mahali / anwani *"
            placeholder="Mahali / anwani"
            multiline
          />
        </>
      ) : (
        <ListPicker
          from="customers"
          options={orderCustomerOptions}
          label="Mteja *"
          placeholder="Tafuta mteja…"
          value={draft.customer}
          onChange={(customer) => form.updateDraft({ customer })}
          error={errors.customer}
        />
      )}
      <FieldRow>
        <FormText {...field} field="currency" label="Currency" autoCapitalize="characters" autoCorrect={false} />
        <AmountFieldWithCalculator
          label="Customer charge (auto = supplier total)"
          value={getCustomerCharge(draft)}
          error={errors.customerCharge}
          onChangeText={(text) =>
            form.updateDraft({ customerCharge: formatWholeAmountTyping(text), isChargeTyped: true })
          }
        />
        <FormAmount {...field} field="serviceCharge" label="Service charge" />
      </FieldRow>
      <FormText
        {...field}
        field="customerNotes"
        label="Maelezo kwa mteja (customer notes)"
        placeholder="Maelezo ya ankara ya mteja…"
        multiline
      />
    </FormSection>
  );
}
