import type { PropsWithChildren } from 'react';

import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import type { RecordForms } from '@/resource-list/forms/recordForms';

import { FormPicker } from './FormPicker';
import type { VehicleDraft } from './truckDrafts';
import { brandOptions, registrationNameOptions, truckOwnerOptions } from './vehicleOptions';

interface VehicleFieldsProps {
  readonly forms: RecordForms<VehicleDraft>;
  readonly rowId: string;
  readonly type: keyof typeof brandOptions;
}

/** The fields that trucks and trailers have in common. `children` appear beside the plate. */
export function VehicleFields({ forms, rowId, type, children }: PropsWithChildren<VehicleFieldsProps>) {
  const field = { forms, rowId };
  return (
    <>
      <FieldRow>
        <FormPicker
          {...field}
          field="brand_id"
          query="brand_query"
          from="brands"
          options={brandOptions[type]}
          placeholder={`Brand (${type}) — search…`}
          hint={`Only brands of ${type}s.`}
        />
        <FormPicker
          {...field}
          field="owner_id"
          query="owner_query"
          from="truckOwners"
          options={truckOwnerOptions}
          placeholder="Owner (user) — search…"
          hint="Truck owner roles only (si Admin, Accountant, Clerk, Tracking)."
        />
        <FormPicker
          {...field}
          field="registration_name"
          query="registration_name_query"
          from="registrationNames"
          options={registrationNameOptions}
          placeholder="Registration name — search…"
          hint={`The company that the ${type} is registered under.`}
        />
      </FieldRow>
      <FieldRow>
        <FormText
          {...field}
          field="registration_number"
          placeholder="Registration number (plate)"
          autoCapitalize="characters"
          autoCorrect={false}
        />
        {children}
      </FieldRow>
    </>
  );
}
