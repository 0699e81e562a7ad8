import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';

import { FormPicker } from '../forms/FormPicker';
import { VehicleFields } from '../forms/VehicleFields';
import { trackingProfileOptions } from '../forms/vehicleOptions';
import { TrailerPicker } from './TrailerPicker';
import { truckCreateForms } from './truckForms';

const FORM = { forms: truckCreateForms, rowId: NEW_RECORD_ID };

export function TruckCreateFields() {
  const { draft, errors, form } = useRecordForm(truckCreateForms, NEW_RECORD_ID);
  return (
    <>
      <VehicleFields {...FORM} type="truck">
        <FormText
          {...FORM}
          field="truck_value"
          placeholder="Truck value (number)"
          number="amount"
          asTyped={formatDecimalAmountTyping}
        />
      </VehicleFields>
      <TrailerPicker
        chosen={draft}
        error={errors.trailer_id}
        onChoose={({ trailer_id, trailer_query, isTakenOver }) =>
          form.updateDraft({ trailer_id, trailer_query, isTakenOver })
        }
        label="Trailer (optional)"
        placeholder="Type T 512 EKD…"
        hint="Trailer iliyo kwenye lori nyingine: onyesha lori gani (mf. T 204 DKL). Gusa kuondoa kutoka lori hiyo na tumia hapa."
      />
      <FieldRow>
        <FormPicker
          {...FORM}
          field="tracking_provider_profile_id"
          query="tracking_provider_profile_query"
          from="trackingProfiles"
          options={trackingProfileOptions}
          placeholder="GPS supplier (optional)"
          hint="Which tracking provider follows this truck. Wialon cannot be selected."
        />
        <FormText
          {...FORM}
          field="gps_device_id"
          label="GPS device number (from supplier)"
          autoCapitalize="none"
          autoCorrect={false}
        />
      </FieldRow>
      <FormText {...FORM} field="truck_description" placeholder="Description (optional)" />
    </>
  );
}
