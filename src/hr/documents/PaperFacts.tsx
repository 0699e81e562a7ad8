import { View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { DocumentUploadViewModel } from './documentUploadViewModel';
import { HR_DOCUMENT_TYPE_OPTIONS } from './hrDocuments';

export function PaperFacts({ viewModel }: { readonly viewModel: DocumentUploadViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { type, expiryDate } = useStore(viewModel.store);
  const { setState } = viewModel.store;
  return (
    <>
      <CompactChoiceRow
        label="Document type"
        value={type}
        options={HR_DOCUMENT_TYPE_OPTIONS}
        onChange={(next) => setState({ type: next })}
      />
      <View style={styles.fields}>
        <View style={styles.small}>
          <DatePickField
            label="Expiry date"
            value={expiryDate}
            allowEmpty
            emptyLabel="No expiry"
            onChange={(next) => setState({ expiryDate: next })}
          />
        </View>
      </View>
    </>
  );
}
