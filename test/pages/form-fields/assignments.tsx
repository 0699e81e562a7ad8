/*
 * Shows two multi-selects for places: one that works on shared state, and one with no options that
 * ignores changes and shows an error.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { AssignmentMultiSelect } from '@/ui/inputs/AssignmentMultiSelect';

/**
 * Ids are numbers counted from 1, so the fourth label, Mbeya, has id 4.
 */
const PLACES = ['Dar es Salaam', 'Dodoma', 'Iringa', 'Mbeya', 'Morogoro', 'Tunduma'].map((label, index) => ({
  id: index + 1,
  label,
}));

export default function Assignments() {
  // Selected ids are strings while the option ids are numbers: '4' stands for Mbeya. The second
  // entry matches no option, which shows how the field treats a selection whose option no longer
  // exists.
  const [ids, setIds] = useState<readonly string[]>(['4', 'a place that is gone']);
  return (
    <View style={{ gap: 16 }}>
      <AssignmentMultiSelect
        label="Origins"
        placeholder="Search locations"
        options={PLACES}
        selectedIds={ids}
        onChange={setIds}
      />
      <AssignmentMultiSelect
        label="Destinations"
        placeholder="Search locations"
        options={[]}
        selectedIds={[]}
        onChange={() => {}}
        error="Choose at least one destination."
      />
    </View>
  );
}
