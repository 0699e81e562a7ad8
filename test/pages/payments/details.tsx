/*
 * Tries the supplier payment details panel for different suppliers, in its editing and its
 * choosing mode. The suppliers are loaded first, then a row of choices sets the supplier id that
 * the panel receives. A chip switches the mode, and the nickname of the selected detail is printed
 * below the panel.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { SupplierPaymentDetailsPanel } from '@/finance/payments/destinations/SupplierPaymentDetailsPanel';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { Note } from '../kit/Note';
import { ReviewRows } from '../kit/ReviewRows';

export default function Details() {
  // Empty until a supplier is chosen, so the panel is first shown without one. The choices are the
  // first two suppliers and the last: of five rows, rows 1, 2 and 5.
  const [supplierId, setSupplierId] = useState('');
  // One flag drives two props in opposite directions, so the panel is either editable or in select
  // mode, never both.
  const [isReadOnly, setReadOnly] = useState(false);
  const [chosen, setChosen] = useState('none');
  return (
    <ReviewRows paths={['/suppliers']}>
      {(token, [suppliers = []]) => (
        <View style={{ gap: 16 }}>
          <CompactChoiceRow
            label="Supplier"
            value={supplierId}
            options={[...suppliers.slice(0, 2), ...suppliers.slice(-1)].map((row) => ({
              id: fieldText(row.id),
              label: fieldText(row.supplier_name),
            }))}
            onChange={setSupplierId}
          />
          <ChoiceChip label="Only choose" selected={isReadOnly} onPress={() => setReadOnly(!isReadOnly)} />
          <SupplierPaymentDetailsPanel
            token={token}
            supplierId={supplierId}
            canEdit={!isReadOnly}
            selectMode={isReadOnly}
            onSelect={({ nickname }) => setChosen(nickname)}
          />
          <Note text={`Chosen: ${chosen}`} />
        </View>
      )}
    </ReviewRows>
  );
}
