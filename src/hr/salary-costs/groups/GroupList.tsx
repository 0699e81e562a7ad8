/*
 * Lists the cost groups with a search field, a month field and a switch between active and
 * archived groups. `GroupList` and every `GroupRow` read the same view model store, the first for
 * the list and the filters, the second for costs and busy state. User input only calls methods of
 * the view model, and the results come back through the store.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { PayrollMonthField } from '../PayrollMonthField';
import { formatSplitMethod, type SalaryCostGroupSummary, UNCONFIGURED_GROUP_MESSAGE } from './costGroups';
import { COST_GROUP_BUSY_KEY, groupMonthCostKey } from './costGroupsState';
import type { CostGroupsViewModel } from './costGroupsViewModel';

/** All cost groups, with the cost of their members in the chosen month. */
export function GroupList({ viewModel }: { readonly viewModel: CostGroupsViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  // The message, the loading text and the rows of `list` are shown independently, so rows stay
  // visible during a reload or after a failure as long as `list` keeps its value. The text for no
  // matches needs an empty list, and a missing value doesn't trigger it.
  const { search, showsArchived, list, month } = useStore(viewModel.store);
  return (
    <>
      <View style={[styles.fields, BOTTOM]}>
        <SearchTextField
          placeholder="Search group name"
          accessibilityLabel="Existing group"
          value={search}
          onChangeText={viewModel.find}
          containerStyle={styles.field}
        />
        <PayrollMonthField
          name="Payroll month for group costs and preview"
          value={month}
          onChange={viewModel.chooseMonth}
        />
        <ActionButton label="Create group" onPress={viewModel.startNew} />
      </View>
      <ReadFailure message={list.message} onRetry={viewModel.load} />
      {list.status === 'loading' && <Text style={styles.hint}>Loading saved groups…</Text>}
      {list.value?.length === 0 && (
        <Text style={styles.text}>
          {showsArchived ? 'No archived groups match this search.' : 'No saved groups match this search.'}
        </Text>
      )}
      <View>
        <ShownInParts
          items={list.value ?? []}
          renderItem={(group) => <GroupRow key={group.id} viewModel={viewModel} group={group} />}
        />
      </View>
      <View style={styles.row}>
        <ActionButton
          tone="quiet"
          label={showsArchived ? 'Show active groups' : 'Show archived'}
          onPress={() => viewModel.showArchived(!showsArchived)}
        />
      </View>
    </>
  );
}

/**
 * Shows one group. Whether it offers Restore or the edit and archive buttons depends on
 * `showsArchived`, which applies to the whole list, and not on the group's own `status`.
 */
function GroupRow({
  viewModel,
  group,
}: {
  readonly viewModel: CostGroupsViewModel;
  readonly group: SalaryCostGroupSummary;
}) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  // The busy value is compared with this group's id, so a running restore shows only on its own
  // row.
  const { showsArchived, month, costs, busy } = useStore(viewModel.store);
  // An empty `status` adds nothing to the line of facts, while an empty `effectiveFrom` is shown
  // as `not stored`.
  const { id, name, memberCount, truckCount, method, effectiveFrom, status } = group;
  // Null means that the count is unknown. A real zero is still shown as `0 trucks`.
  const trucks = truckCount === null ? 'truck count unavailable' : `${truckCount} trucks`;
  // A group without members needs no entry in `costs`. For the others the key is made from the
  // group and the month, so after a change of month the row shows `Loading…` until that month has
  // its own entry, and not the figure of the month before. With an incomplete month, the cost
  // isn't shown at all.
  const cost = memberCount === 0 ? 'TZS 0' : (costs.get(groupMonthCostKey(id, month)) ?? 'Loading…');
  return (
    <View role="group" aria-label={name} style={own.row}>
      <View style={own.facts}>
        <Text style={styles.strong}>{name}</Text>
        <Text style={styles.hint}>
          {`${memberCount} employees · ${trucks} · ${formatSplitMethod(method)} · effective ${effectiveFrom || 'not stored'}${status && ` · ${status}`}`}
        </Text>
        {memberCount === 0 && <Text style={styles.message}>{UNCONFIGURED_GROUP_MESSAGE}</Text>}
      </View>
      {isCompleteMonth(month) && (
        <View style={own.cost}>
          <Text style={styles.hint}>{`Employer cost for ${month}`}</Text>
          <Text style={[styles.strong, own.amount]}>{cost}</Text>
        </View>
      )}
      <View style={own.actions}>
        <ActionButton
          tone="quiet"
          label="View"
          accessibilityLabel={`View ${name}`}
          onPress={() => void viewModel.open(id, 'view')}
        />
        {showsArchived ? (
          <ActionButton
            tone="quiet"
            label="Restore"
            accessibilityLabel={`Restore ${name}`}
            busy={busy.get(COST_GROUP_BUSY_KEY) === id}
            onPress={() => void viewModel.restore(group)}
          />
        ) : (
          <>
            <ActionButton
              tone="quiet"
              label="Edit"
              accessibilityLabel={`Edit ${name}`}
              onPress={() => void viewModel.open(id, 'edit')}
            />
            <ActionButton
              tone="quiet"
              label="Delete / Archive"
              accessibilityLabel={`Delete / Archive ${name}`}
              onPress={() => void viewModel.planRemoval(id)}
            />
          </>
        )}
      </View>
    </View>
  );
}

/**
 * Lines up the search field, the month field and the button at their lower edges.
 */
const BOTTOM = { alignItems: 'flex-end' } as const;

/**
 * The row wraps, so on a narrow screen the cost and the buttons move below the facts. Spare width
 * is shared 6 to 1 between `facts` and `cost`: of 70 spare units, `facts` gets 60 and `cost` gets
 * 10, while `actions` doesn't grow. Without a cost column, `facts` takes all of it. `tabular-nums`
 * gives the digits equal width, so amounts in different rows line up.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    facts: { flexGrow: 6, flexShrink: 1, flexBasis: 300 },
    cost: { flexGrow: 1, minWidth: 180, alignItems: 'flex-end' },
    amount: { textAlign: 'right', fontVariant: ['tabular-nums'] },
    actions: { flexDirection: 'row', flexWrap: 'wrap', minWidth: 236, justifyContent: 'flex-end' },
  });
