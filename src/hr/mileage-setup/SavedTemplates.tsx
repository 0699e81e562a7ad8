/*
 * Lists the stored route templates under a search field and lets the user open or remove one of
 * them. The templates come from the view model's store, while the search text lives in this
 * component, and the filtered list is worked out again on each render. The buttons change nothing
 * here: they call the view model, and the cards follow when the store does. The card whose id
 * equals the draft's id is marked, which ties the list to the template being edited.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import type { MileageSetupViewModel } from './mileageSetupViewModel';
import { filterMileageTemplates, isTemplateUsed, type MileageTemplate } from './template';

export function SavedTemplates({ viewModel }: { readonly viewModel: MileageSetupViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  // The busy keys carry the row id, as in "open" plus the id, so one running action marks one
  // button and leaves the other cards usable. They must match the keys that the view model adds.
  const { templates, draft, busy } = useStore(viewModel.store);
  const [search, setSearch] = useState('');
  // Gives the filter and the counts a list before any value is there. The count line tests
  // templates.value itself, so that a list still loading is not reported as 0 stored.
  const stored = templates.value ?? [];
  const shown = filterMileageTemplates(stored, search);
  return (
    <View role="group" aria-label="Saved mileage templates" style={styles.section}>
      <PageHead
        title="Saved mileage templates"
        help="Search, open, edit, or remove a stored route template. Do not apply a QA template to a genuine trip."
      />
      <SearchTextField
        placeholder="Search stored templates"
        accessibilityLabel="Search templates"
        value={search}
        onChangeText={setSearch}
      />
      {templates.status === 'loading' && <Text style={styles.hint}>Loading…</Text>}
      <ReadFailure message={templates.message} onRetry={viewModel.load} />
      {templates.value && <Text style={styles.hint}>{`${shown.length} shown · ${stored.length} stored`}</Text>}
      <ShownInParts
        items={shown}
        renderItem={(row) => (
          <View
            key={row.id}
            role="group"
            aria-label={row.name}
            style={[styles.card, LINES, row.id === draft.id && styles.chosen]}
          >
            <Text style={styles.strong}>{`${row.name} · ${row.isActive ? 'Active' : 'Inactive'}`}</Text>
            {templateLines(row).map((line) => (
              <Text key={line} style={styles.hint}>
                {line}
              </Text>
            ))}
            <View style={styles.links}>
              <ActionButton
                label="View / Edit"
                accessibilityLabel={`View / Edit ${row.name}`}
                tone="quiet"
                busy={busy.has(`open ${row.id}`)}
                onPress={() => void viewModel.openTemplate(row.id)}
              />
              <ActionButton
                label={isTemplateUsed(row) ? 'Deactivate' : 'Delete'}
                accessibilityLabel={`${isTemplateUsed(row) ? 'Deactivate' : 'Delete'} ${row.name}`}
                tone="quiet"
                busy={busy.has(`remove ${row.id}`)}
                onPress={() => void viewModel.removeTemplate(row)}
              />
            </View>
          </View>
        )}
      />
    </View>
  );
}

const LINES = { gap: 2 };

/**
 * An empty end day makes "until" empty as well, so the line stops after the start day. With
 * supplier S and both days empty, the second line reads "Supplier S · from —".
 */
function templateLines(row: MileageTemplate): readonly string[] {
  const until = row.to && ` to ${row.to}`;
  return [
    `${row.origin} → ${row.destination} · ${formatMoneyWhole(row.total)}`,
    `Supplier ${row.supplier} · from ${row.from || '—'}${until}`,
    row.stages,
    `Trip snapshots ${row.snapshots} · driver rates ${row.driverRates}`,
  ];
}
