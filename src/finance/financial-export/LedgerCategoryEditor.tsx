import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { compareIgnoringCase } from '@/core/text/compareTexts';
import { useStyles } from '@/core/theme/useStyles';
import { OTHER_LEDGER_CATEGORY } from '@/records/expenses/ledgerCategories';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ExpenseTypeAssignment } from './ExpenseTypeAssignment';
import { buildExportStyles } from './exportStyles';
import { useFinancialExport } from './FinancialExportContext';
import {
  type CategorizedExpenseType,
  categorizeExpenseTypes,
  removeDuplicateExpenseTypes,
  renameLedgerCategory,
  withLedgerCategory,
} from './ledgerSettings';

const NAMED = 12;

/** Lets the company decide to which ledger category each expense type belongs. */
export function LedgerCategoryEditor() {
  const styles = useStyles(buildExportStyles);
  const { viewModel, ledger, state, heads } = useFinancialExport();
  const [category, setCategory] = useState(OTHER_LEDGER_CATEGORY);
  const [added, setAdded] = useState('');
  const [renaming, setRenaming] = useState({ from: '', to: '' });
  const { settings } = heads;
  const { expenseTypes } = state;
  const types = categorizeExpenseTypes(expenseTypes.value ?? [], settings);
  const distinct = removeDuplicateExpenseTypes(types);

  const rename = () => {
    const [from, to] = [renaming.from.trim(), renaming.to.trim()];
    if (!from || !to) return;
    ledger.change(renameLedgerCategory(settings, from, to));
    if (category === from) setCategory(to);
    setRenaming({ from: '', to: '' });
  };
  return (
    <View style={styles.step}>
      <Text style={styles.text}>
        Select a category below: the list shows expense types in that category plus any not yet mapped to any category
        sheet in Ledger Naming. OTHERS is its own category for catch‑all template rows. Mapping is saved on this device;
        use Reset on a row to clear your override and fall back to the built‑in template.
      </Text>
      <FilterChips
        withoutMargin
        label="Categories"
        wraps
        choices={settings.categories.map((name) => ({
          value: name,
          label: name,
          count: distinct.filter((type) => type.category === name).length,
        }))}
        chosen={category}
        onChoose={setCategory}
      />
      <View style={styles.fields}>
        <FormTextField
          label="Add category name"
          placeholder="Add category name…"
          value={added}
          onChangeText={setAdded}
          containerStyle={styles.field}
        />
        <ActionButton
          label="Add category"
          tone="plain"
          onPress={() => {
            if (added.trim()) ledger.change(withLedgerCategory(settings, added));
            setAdded('');
          }}
        />
      </View>
      <Text style={styles.text}>
        Import Excel categories: use columns Category + Expense Type (or category row headers). Paste-style import can
        be added later; for now use Add category + Assign.
      </Text>
      <View style={styles.fields}>
        <FormTextField
          label="Category to rename"
          placeholder="Category to rename"
          value={renaming.from}
          onChangeText={(from) => setRenaming({ ...renaming, from })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="New category name"
          placeholder="New category name"
          value={renaming.to}
          onChangeText={(to) => setRenaming({ ...renaming, to })}
          containerStyle={styles.field}
        />
        <ActionButton label="Rename" tone="plain" onPress={rename} />
      </View>
      {expenseTypes.status === 'failed' && (
        <View role="alert" style={[styles.notice, styles.doubt]}>
          <Text style={styles.text}>{`Couldn't load the expense types. ${expenseTypes.message}`}</Text>
          <ActionButton label="Try again" tone="quiet" onPress={viewModel.loadReferences} />
        </View>
      )}
      {expenseTypes.value && (
        <>
          <MissingTypes types={distinct.filter(({ isUnallocated }) => isUnallocated)} />
          {/* The key clears the selection when the user changes the category. */}
          <ExpenseTypeAssignment key={category} types={types} category={category} />
        </>
      )}
    </View>
  );
}

function MissingTypes({ types }: { readonly types: readonly CategorizedExpenseType[] }) {
  const styles = useStyles(buildExportStyles);
  const labels = types.map(({ label }) => label).sort(compareIgnoringCase);
  const more = labels.length > NAMED ? ` … +${labels.length - NAMED} more` : '';
  return (
    <View style={styles.step}>
      <Text role="heading" style={styles.label}>
        Missing from Ledger Naming template
      </Text>
      <Text style={styles.text}>
        These expense types aren't in any category of the Ledger Naming template. They are exported as{' '}
        <Text style={styles.strong}>Others</Text> until you assign them.
      </Text>
      {labels.length === 0 ? (
        <Text style={styles.text}>All loaded expense types match the Ledger Naming template.</Text>
      ) : (
        <Text style={styles.text}>
          <Text style={styles.strong}>{labels.length}</Text>
          {` missing: ${labels.slice(0, NAMED).join(', ')}${more}`}
        </Text>
      )}
      {more !== '' && (
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={layout.missing}>
          {labels.map((label) => (
            <Text key={label} style={styles.text}>{`• ${label}`}</Text>
          ))}
        </ScrollView>
      )}
    </View>
  );
}

const layout = StyleSheet.create({ missing: { maxHeight: 140 } });
