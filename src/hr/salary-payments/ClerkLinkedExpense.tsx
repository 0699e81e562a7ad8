import { Text, View } from 'react-native';

import { mapLoaded } from '@/core/actions/loaded';
import { useStyles } from '@/core/theme/useStyles';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { ClerkView } from './clerkView';
import { MIN_EXPENSE_SEARCH_LENGTH } from './linkedExpenseSearch';

/** Links the salaries to an expense payment in the books, so that the account isn't debited twice. */
export function ClerkLinkedExpense({ view: { viewModel, state } }: { readonly view: ClerkView }) {
  const styles = useStyles(buildCardPageStyles);
  const { form, hits } = state;
  return (
    <ExpandableDetails label="Find an existing expense payment">
      <View style={styles.section}>
        <ReadFailure message={hits.message} onRetry={() => viewModel.linkExpense(form.linked)} />
        <TypeaheadSelect
          {...choicePickerProps(form.linked, viewModel.linkExpense)}
          label="Existing expense payment (optional)"
          placeholder="Search by description"
          options={mapLoaded(hits, ({ options }) => options)}
          filtered
          takesNamed={hits.value?.text === form.linked.label.trim()}
          minQueryLength={MIN_EXPENSE_SEARCH_LENGTH}
          nativePresentation="inline"
        />
        <Text style={styles.hint}>
          Leave this blank to record a new expense payment once. If this payment already exists, linking it does not
          reduce the source again.
        </Text>
      </View>
    </ExpandableDetails>
  );
}
