import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { countWithNoun } from '@/core/text/countWithNoun';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { Icon } from '@/ui/icons/Icon';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildExportStyles } from './exportStyles';
import { useFinancialExport } from './FinancialExportContext';
import {
  assignExpenseTypes,
  type CategorizedExpenseType,
  filterAssignableExpenseTypes,
  isOtherLedgerCategory,
  removeExpenseTypeAssignment,
} from './ledgerSettings';

interface ExpenseTypeAssignmentProps {
  readonly types: readonly CategorizedExpenseType[];
  readonly category: string;
}

/** Showing more rows at once would make every press slow. */
const ROWS_AT_ONCE = 60;

/** The user ticks expense types of one category and assigns them to another. */
export function ExpenseTypeAssignment({ types, category }: ExpenseTypeAssignmentProps) {
  const styles = useStyles(buildExportStyles);
  const { ledger, heads } = useFinancialExport();
  const { settings } = heads;
  const [search, setSearch] = useState('');
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set());
  const [shown, setShown] = useState(ROWS_AT_ONCE);
  const visible = filterAssignableExpenseTypes(types, category, search);
  const selected = types.filter(({ key }) => chosen.has(key));

  const toggle = (key: string) => {
    const others = [...chosen].filter((other) => other !== key);
    if (key) setChosen(new Set(chosen.has(key) ? others : [...others, key]));
  };
  const assign = (to: string) => {
    ledger.change(
      assignExpenseTypes(
        settings,
        selected.map(({ key }) => key),
        to,
      ),
    );
    setChosen(new Set());
    void showAlert('Allocation successful', `${countWithNoun(selected.length, 'expense type')} assigned to ${to}.`);
  };
  return (
    <View style={styles.step}>
      <Text role="heading" style={styles.label}>
        Assign expense name to category
      </Text>
      <SearchTextField
        placeholder="Search expense type…"
        autoCapitalize="none"
        value={search}
        onChangeText={(text) => {
          setSearch(text);
          setChosen(new Set());
        }}
      />
      <Text style={styles.text}>
        {'Selected category: '}
        <Text style={styles.strong}>{category}</Text>
        {isOtherLedgerCategory(category)
          ? ' · Showing expense types mapped to OTHERS in the Ledger Naming template.'
          : ' · Showing expense types in this category and any not yet mapped to any category.'}
        {' Tick one or more rows, then assign to any category below.'}
      </Text>
      <View style={styles.row}>
        <Text style={[styles.text, layout.count]}>
          {selected.length > 0 ? `${selected.length} selected` : countWithNoun(visible.length, 'expense type')}
        </Text>
        <ActionButton
          label="Select all"
          tone="quiet"
          onPress={() => setChosen(new Set(visible.map(({ key }) => key).filter(Boolean)))}
        />
        {selected.length > 0 && <ActionButton label="Clear" tone="quiet" onPress={() => setChosen(new Set())} />}
      </View>
      {selected.length > 0 && (
        <View style={styles.notice}>
          <Text style={styles.label}>{`Assign ${selected.length} selected to:`}</Text>
          <FilterChipRow withoutMargin label="Assign to" wraps>
            {settings.categories.map((name) => (
              <FilterChip key={name} label={name} onPress={() => assign(name)} />
            ))}
          </FilterChipRow>
        </View>
      )}
      {visible.length === 0 && (
        <Text style={styles.text}>No expense types match this filter. Try another category or clear the search.</Text>
      )}
      {visible.slice(0, shown).map((type) => (
        <TypeCard
          key={type.id}
          type={type}
          isChosen={chosen.has(type.key)}
          isMarked={type.isUnallocated && !isOtherLedgerCategory(category)}
          onToggle={() => toggle(type.key)}
          onReset={() => {
            ledger.change(removeExpenseTypeAssignment(settings, type.key));
            if (chosen.has(type.key)) toggle(type.key);
          }}
        />
      ))}
      {visible.length > shown && (
        <ActionButton
          label={`Show more (${shown} of ${visible.length})`}
          tone="plain"
          onPress={() => setShown(shown + ROWS_AT_ONCE)}
        />
      )}
    </View>
  );
}

interface TypeCardProps {
  readonly type: CategorizedExpenseType;
  readonly isChosen: boolean;
  /** True if the type is only listed because it has no category yet. */
  readonly isMarked: boolean;
  onToggle(): void;
  onReset(): void;
}

function TypeCard({ type, isChosen, isMarked, onToggle, onReset }: TypeCardProps) {
  const styles = useStyles(buildCardStyles);
  const { label, category, isOwn } = type;
  return (
    <View style={[styles.card, isChosen && styles.chosen]}>
      <CheckPressable aria-label={`${label} · ${category}`} checked={isChosen} onPress={onToggle} style={styles.check}>
        <Icon name={isChosen ? 'checkbox' : 'square-outline'} size={22} color={styles.tick.color} />
        <Text style={styles.text}>
          {`${label} · ${category}`}
          {isMarked && <Text style={styles.marked}> · Not in any category</Text>}
        </Text>
      </CheckPressable>
      {isOwn && <ActionButton label="Reset" accessibilityLabel={`Reset ${label}`} tone="quiet" onPress={onReset} />}
    </View>
  );
}

const layout = StyleSheet.create({ count: { flexGrow: 1 } });

const buildCardStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    chosen: selectedStyle(palette),
    check: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      minHeight: 44,
      paddingHorizontal: PREMIUM_SPACE.md,
    },
    tick: { color: accentTextColour(palette) },
    text: { flexShrink: 1, fontSize: PREMIUM_TYPE.meta, color: palette.ink },
    marked: { color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning) },
  });
