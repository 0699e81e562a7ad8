/*
 * Breaks a group's amount down into salaries, components and shared costs, and lets the user add,
 * correct and delete the shared ones. Salaries and components arrive with the group, while the
 * shared costs come from the view model. One view model per mounted detail holds the costs, both
 * drafts, the armed deletion and the running action, and the parts below all work on it. Typing
 * writes to the drafts in its store; saving and adding pass no values, so the drafts must be there
 * first.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { GroupAmountSource, MonthControlGroup } from '@/records/payroll/monthControl';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';

import { GroupTrucks } from './GroupTrucks';
import { MONTH_GROUP_BUSY_KEY, type SharedCost } from './monthControlGroupInternals';
import { createMonthControlGroupViewModel, type MonthControlGroupViewModel } from './monthControlGroupViewModel';
import { buildSharedCostEditDraft } from './sharedCostActions';

interface GroupAmountDetailProps {
  readonly token: string;
  readonly group: MonthControlGroup;
}

export function GroupAmountDetail({ token, group }: GroupAmountDetailProps) {
  const styles = useStyles(buildCardPageStyles);
  // The initialiser runs once per mount, so a later token or group doesn't reach this view model.
  // A parent that needs a fresh one must change the key.
  const [viewModel] = useState(() => createMonthControlGroupViewModel(token, group));
  useAutoReload(viewModel);
  const { costs, message, toldBelow } = useStore(viewModel.store);
  // Just these two kinds are listed and summed here. A source of another kind would be missing
  // from the loaded total.
  const salaries = group.sources.filter(({ kind }) => kind === 'employee');
  const components = group.sources.filter(({ kind }) => kind === 'component');
  // Until the shared costs are loaded, the group's own `allocated` stands in for the sum. An empty
  // list counts as loaded: salaries of 400,000, components of 50,000 and no shared costs give
  // 450,000.
  const total = costs.value
    ? [...salaries, ...components, ...costs.value].reduce((sum, { amount }) => sum + amount, 0)
    : group.allocated;
  // There is a single message for the whole detail, and `toldBelow` decides whether it appears
  // under the costs or under the trucks. Salaries are keyed by index, so two employees with the
  // same name are both listed.
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>{`Where ${formatMoneyWhole(total)} comes from`}</Text>
      <View style={styles.halves}>
        <View style={styles.half}>
          <Text style={styles.strong}>Employees</Text>
          <View>
            <ShownInParts items={salaries} renderItem={(source, index) => <Source key={index} source={source} />} />
          </View>
          {salaries.length === 0 && <Text style={styles.hint}>No employee salaries in this amount.</Text>}
        </View>
        <View style={styles.half}>
          <Text style={styles.strong}>Costs</Text>
          {costs.value?.map((cost) => (
            <Cost key={cost.id} viewModel={viewModel} cost={cost} />
          ))}
          {costs.value?.length === 0 && <Text style={styles.hint}>No shared costs in this amount.</Text>}
          {components.map((source) => (
            <Source key={source.name} source={source} />
          ))}
          <NewCost viewModel={viewModel} groupName={group.name} />
          {toldBelow === 'costs' && <Notice message={message} />}
        </View>
      </View>
      <Text style={styles.strong}>{`Total ${formatMoneyWhole(total)}.`}</Text>
      <GroupTrucks viewModel={viewModel} group={group} total={total} />
      {toldBelow === 'trucks' && <Notice message={message} />}
    </View>
  );
}

function Source({ source: { name, code, amount } }: { readonly source: GroupAmountSource }) {
  const styles = useStyles(buildCardPageStyles);
  // An empty code is filtered out, so that no separator is left hanging between name and amount.
  return <Text style={styles.text}>{[name, code, formatMoneyWhole(amount)].filter(Boolean).join(' · ')}</Text>;
}

/**
 * Shows a cost as a row, or as fields while it is being edited. The store has one edit draft for
 * all costs, so pressing Edit on another cost replaces it and drops what was typed.
 */
function Cost({ viewModel, cost }: { readonly viewModel: MonthControlGroupViewModel; readonly cost: SharedCost }) {
  const styles = useStyles(buildCardPageStyles);
  // `armed` is the id of the cost whose Delete button now asks for confirmation; both presses call
  // `removeCost`, and Edit disarms it. The busy entry has one key for the whole detail, and its
  // value tells which button is working: a cost's id, 'edited' or 'new'.
  const { editedCost, armed, busy } = useStore(viewModel.store);
  const { setState } = viewModel.store;
  const { id, name, amount } = cost;
  // Without a draft the left side is undefined, which differs from the id, so the plain row is
  // shown. Comparing ids keeps the fields open even if a reload brings another name.
  if (editedCost?.opened.id !== id) {
    return (
      <View style={styles.row}>
        <Text style={styles.text}>{`${name} · ${formatMoneyWhole(amount)}`}</Text>
        <ActionButton
          tone="quiet"
          label="Edit"
          accessibilityLabel={`Edit ${name}`}
          onPress={() => setState({ editedCost: buildSharedCostEditDraft(cost), armed: '' })}
        />
        <ActionButton
          tone={armed === id ? 'danger' : 'quiet'}
          label={armed === id ? 'Confirm delete' : 'Delete'}
          accessibilityLabel={`${armed === id ? 'Confirm delete' : 'Delete'} ${name}`}
          busy={busy.get(MONTH_GROUP_BUSY_KEY) === id}
          onPress={() => void viewModel.removeCost(cost)}
        />
      </View>
    );
  }
  // Each change spreads the draft, because `opened` must survive typing: without it the check
  // above would no longer find the cost. The accessibility labels use the saved name, so they stay
  // the same while a new one is typed.
  return (
    <View style={styles.fields}>
      <FormTextField
        label="Cost name"
        accessibilityLabel={`Cost name for ${name}`}
        value={editedCost.name}
        onChangeText={(text) => setState({ editedCost: { ...editedCost, name: text } })}
        containerStyle={styles.small}
      />
      <FormTextField
        label="Amount"
        accessibilityLabel={`Amount for ${name}`}
        number="whole"
        value={editedCost.amount}
        onChangeText={(text) => setState({ editedCost: { ...editedCost, amount: formatWholeAmountTyping(text) } })}
        containerStyle={styles.small}
      />
      <View style={styles.row}>
        <ActionButton
          label="Save"
          accessibilityLabel={`Save ${name}`}
          busy={busy.get(MONTH_GROUP_BUSY_KEY) === 'edited'}
          onPress={() => void viewModel.saveCost()}
        />
        <ActionButton tone="plain" label="Cancel" onPress={() => setState({ editedCost: null })} />
      </View>
    </View>
  );
}

function NewCost({
  viewModel,
  groupName,
}: {
  readonly viewModel: MonthControlGroupViewModel;
  /**
   * Used just for the accessibility labels, which tell this form apart from the fields of existing
   * costs.
   */
  readonly groupName: string;
}) {
  const styles = useStyles(buildCardPageStyles);
  const { newCost, busy } = useStore(viewModel.store);
  // The store merges only its top level, so the other field has to be copied along. Setting just
  // the name would otherwise lose an amount that was already typed.
  const change = (part: Partial<typeof newCost>) => viewModel.store.setState({ newCost: { ...newCost, ...part } });
  return (
    <>
      <View style={styles.fields}>
        <FormTextField
          label="New cost name"
          accessibilityLabel={`New cost name for ${groupName}`}
          value={newCost.name}
          onChangeText={(name) => change({ name })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Amount"
          accessibilityLabel={`New cost amount for ${groupName}`}
          number="whole"
          value={newCost.amount}
          onChangeText={(text) => change({ amount: formatWholeAmountTyping(text) })}
          containerStyle={styles.small}
        />
      </View>
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Add cost"
          accessibilityLabel={`Add cost to ${groupName}`}
          busy={busy.get(MONTH_GROUP_BUSY_KEY) === 'new'}
          onPress={() => void viewModel.addCost()}
        />
      </View>
    </>
  );
}
