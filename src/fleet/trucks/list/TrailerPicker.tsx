import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS, type TypeaheadProps } from '@/ui/typeahead/types';

import type { TrailerChangeDraft } from '../forms/truckDrafts';
import { trailerOptions } from '../forms/vehicleOptions';
import { selectTruckListTrailer } from './selectTruckListTrailer';

interface TrailerPickerProps
  extends Pick<TypeaheadProps, 'label' | 'placeholder' | 'hint' | 'error' | 'showInitialOnFocus'> {
  readonly chosen: TrailerChangeDraft;
  /** The trailer that the truck has now. Empty for a new truck. */
  readonly ownTrailerId?: string;
  /** Called with a delay if the trailer first has to be taken from another truck. */
  onChoose(choice: TrailerChangeDraft): void;
}

export function TrailerPicker({ chosen, ownTrailerId = '', onChoose, ...picker }: TrailerPickerProps) {
  const list = useOpenList();
  const { rows, status, error } = useListState((open) => readReferenceList(open, 'trailers'));
  const options = trailerOptions(rows).map((option) =>
    option.id === ownTrailerId ? { ...option, selectable: true, subtitle: 'On this truck' } : option,
  );
  const pick = (option: (typeof options)[number]) => void selectTruckListTrailer(list, option, ownTrailerId, onChoose);
  return (
    <TypeaheadSelect
      {...FORM_TYPEAHEAD_PROPS}
      maxVisible={25}
      {...picker}
      value={chosen.trailer_query}
      chosen={chosen.trailer_id ? { id: chosen.trailer_id, label: chosen.trailer_query } : null}
      options={options}
      onChangeText={(text) => onChoose({ trailer_id: '', trailer_query: text, isTakenOver: false })}
      onSelect={pick}
      onPressBlocked={pick}
      emptyOptionsHint={error ?? (status === 'loading' ? 'Loading trailers…' : undefined)}
    />
  );
}
