import { useEffect } from 'react';

import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';

import type { RouteRecordProps } from '../cards/tripRecordProps';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { FormArea, FormField } from './FormArea';
import { getRunningTripChange, sendTripChange, updateTripForms } from './sendTripChange';

interface Place {
  readonly name: 'stage' | 'border';
  readonly drafts: 'stages' | 'borders';
  readonly word: 'Stage' | 'Border';
  /** The text is sent in both fields. To show it, we take the first one that isn't empty. */
  readonly fields: readonly [string, string];
}

const PLACES: readonly Place[] = [
  { name: 'stage', drafts: 'stages', word: 'Stage', fields: ['current_stage', 'stage'] },
  { name: 'border', drafts: 'borders', word: 'Border', fields: ['border_name', 'border'] },
];

export function RouteStage(of: RouteRecordProps) {
  return (
    <FormArea>
      {PLACES.map((place) => (
        <PlaceField key={place.name} place={place} {...of} />
      ))}
    </FormArea>
  );
}

function PlaceField({ place, trip, route, routeId }: RouteRecordProps & { readonly place: Place }) {
  const viewModel = useTripsViewModel();
  const { name, drafts, word, fields } = place;
  const typed = useTripsState(({ forms }) => forms[drafts].get(routeId));
  const busy = useTripsState(getRunningTripChange);
  const known = firstPresentText(route, fieldList(...fields));
  const text = typed ?? known;
  const type = (next: string) =>
    updateTripForms(viewModel, { [drafts]: new Map(viewModel.read().forms[drafts]).set(routeId, next) });
  useEffect(() => {
    // After saving, we delete the draft, so that the field shows what colleagues change later.
    if (typed !== known) return;
    const others = [...viewModel.read().forms[drafts]].filter(([id]) => id !== routeId);
    updateTripForms(viewModel, { [drafts]: new Map(others) });
  }, [viewModel, drafts, routeId, typed, known]);
  const change = `route-${routeId}-${name}-save`;
  const save = async () => {
    const value = text.trim();
    if (!routeId) return showAlert('Error', 'This route was not found. Open the trip again.');
    if (!value) return showAlert('Validation', `${word} is required.`);
    await sendTripChange(viewModel, {
      name: change,
      trip,
      send: (token) =>
        mutateAuthedResource('PUT', apiPath`/routes/${routeId}`, token, { [fields[0]]: value, [fields[1]]: value }),
      saved: () => type(value),
      success: ['Success', `Route ${name} updated.`],
      failure: ['Error', `Failed to update route ${name}.`],
    });
  };
  return (
    <FormField>
      <FormTextField
        label={word}
        value={text}
        onChangeText={type}
        returnKeyType="done"
        onSubmitEditing={() => void save()}
      />
      <ActionButton
        label={`Save ${name}`}
        tone="quiet"
        busy={busy === change}
        disabled={busy !== ''}
        style={{ alignSelf: 'flex-start' }}
        onPress={() => void save()}
      />
    </FormField>
  );
}
