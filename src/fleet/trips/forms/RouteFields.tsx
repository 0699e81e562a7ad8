import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import type { FormListName } from '../data/tripsPayload';
import { useTripsState } from '../screen/useTripsState';
import { ChoiceField } from './ChoiceField';
import { FormField } from './FormArea';
import { LoadFormLists } from './LoadFormLists';
import { customerOptions } from './pickerOptions';
import type { FieldErrors, RouteDraft } from './routeDraft';

interface RouteFieldsProps {
  readonly draft: RouteDraft;
  readonly errors: FieldErrors;
  readonly customerHint: string;
  readonly descriptionLabel: string;
  onChange(change: Partial<RouteDraft>): void;
}

const LISTS: readonly FormListName[] = ['customers'];
const TYPES = ['going', 'return', 'service'].map((id) => ({ id, label: id }));

export function RouteFields({ draft, errors, customerHint, descriptionLabel, onChange }: RouteFieldsProps) {
  const customers = useTripsState(({ lists }) => lists.customers);
  return (
    <>
      <LoadFormLists names={LISTS} />
      <FormField wide>
        <ChoiceField
          label="Customer"
          placeholder="Search customer…"
          hint={customerHint}
          options={customerOptions(customers)}
          choice={draft.customer}
          error={errors.customer}
          onChoose={(customer) => onChange({ customer })}
        />
      </FormField>
      <FormField>
        <FormTextField
          label="Initial location"
          value={draft.initial_location}
          error={errors.initial_location}
          onChangeText={(initial_location) => onChange({ initial_location })}
        />
      </FormField>
      <FormField>
        <FormTextField
          label="Final location"
          value={draft.final_location}
          error={errors.final_location}
          onChangeText={(final_location) => onChange({ final_location })}
        />
      </FormField>
      <FormField>
        <DatePickField
          label="Start date"
          value={draft.start_date}
          error={errors.start_date}
          onChange={(start_date) => onChange({ start_date })}
        />
      </FormField>
      <FormField>
        <DatePickField
          label="End date"
          value={draft.end_date}
          error={errors.end_date}
          onChange={(end_date) => onChange({ end_date })}
        />
      </FormField>
      <FormField>
        <CompactChoiceRow
          label="Route type"
          value={draft.route_type}
          options={TYPES}
          onChange={(route_type) => onChange({ route_type })}
        />
      </FormField>
      <FormField wide>
        <FormTextField
          label={descriptionLabel}
          value={draft.route_description}
          onChangeText={(route_description) => onChange({ route_description })}
        />
      </FormField>
    </>
  );
}
