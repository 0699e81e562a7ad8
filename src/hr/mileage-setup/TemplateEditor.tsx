/*
 * Renders the form that creates or changes a mileage template: its route, its supplier, its stages
 * and the save button. The form keeps no values of its own. Each input writes a part of the draft
 * through the view model, the store changes, and the render that follows derives the pairs, the
 * issues and the stage mode afresh from that draft. The pairs come first, because the checks take
 * them as input. The pair list and the stage list are separate components that write to the same
 * draft.
 */
import { useCallback } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AssignmentMultiSelect } from '@/ui/inputs/AssignmentMultiSelect';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { formatMileagePair, type MileagePair } from './locationSearch';
import { MileageStageCard } from './MileageStageCard';
import { MileageAnchor, MileageField, MileageIssue } from './mileageFields';
import { isMileageSetupSaving } from './mileageSetupState';
import type { MileageSetupViewModel } from './mileageSetupViewModel';
import {
  findCommonStageMode,
  type MileageStageDraft,
  makeStage,
  moveMileageStage,
  updateMileageStage,
} from './stageCards';
import { buildVisibleMileagePairs } from './template';
import { formatTemplateTotal, type MileageFieldKey, validateMileageTemplate } from './templateChecks';

interface TemplateEditorProps {
  readonly viewModel: MileageSetupViewModel;
  /**
   * Goes to the supplier search alone. The other requests of this form start in the view model.
   */
  readonly token: string;
  /**
   * Handed to the supplier search as extra choices, beside those it finds itself.
   */
  readonly supplierOptions: readonly TypeaheadOption[];
}

const PAIRS_HELP =
  'One-to-many, many-to-one, and many-to-many share this template only when total, stages and splits match. A→B does not configure B→A. Identical origin and destination pairs are blocked.';
const SUPPLIER_HELP =
  'This supplier is the expense allocation for reports. It is not the wallet that pays the driver. Driver requests are paid later from Selcom disbursement after funds have already been transferred there. Choosing QIM does not send money from QIM and does not debit QIM again from this form. Save does not post a payment.';
const STAGES_HELP =
  'Each card is one location. The card keeps the same identity while you type, even if the name is empty or changing.';
/**
 * The promise that Save stays available is kept by the button below: its disabled state comes from
 * isMileageSetupSaving and does not look at the issues. Change this text if that condition
 * changes.
 */
const SAVE_HELP =
  'Toll, overstay and loading-wait stay on their own tabs. They are not required here. Blank optional values stay unconfigured, not zero. Save stays available; a failed check keeps every location, stage and amount you typed.';

/** Edits the origins and destinations of a route, the supplier that carries its cost, and the pay for each stage. */
export function TemplateEditor({ viewModel, token, supplierOptions }: TemplateEditorProps) {
  const styles = useStyles(buildCardPageStyles);
  // Takes the whole state, not a selected part, because isMileageSetupSaving needs all of it. The
  // form therefore renders again on every store change, including each typed character.
  const state = useStore(viewModel.store);
  const { draft, locations, newLocation, busy } = state;
  // An empty list stands in until the locations have a value, so the pickers can be drawn while
  // loading or after a failed read. The failure itself is shown by ReadFailure, which offers to
  // load again.
  const places = locations.value ?? [];
  // Derived on each render and not stored, so the pairs cannot lag behind the chosen places or the
  // exclusions in the draft.
  const pairs = buildVisibleMileagePairs(draft, places);
  const issues = validateMileageTemplate(draft, pairs);
  // Gives the first message for a field, or undefined if the field has no issue. When a field has
  // two issues, the second shows up once the first is solved.
  const issueOf = (field: MileageFieldKey) => issues.find((issue) => issue.field === field)?.message;
  // Decides whether the total is typed or calculated. Just 'percent' shows the input for the
  // total, since each share needs a total to be a share of. Any other result shows the amount mode
  // text instead.
  const mode = findCommonStageMode(draft.stages);
  // Undefined when there are no issues, and then the save card shows the formatted total in its
  // place. The order in which the checks return their issues thus decides which one the user sees
  // beside the button.
  const [firstIssue] = issues;
  // An empty id means a template that is not stored yet. This one test switches the title, the
  // proposal of today as the start day, the label of the save button and the line that names the
  // affected pairs.
  const isOpen = draft.id !== '';
  return (
    <View role="group" aria-label="Template" style={styles.section}>
      <PageHead title={isOpen ? 'Edit template' : 'Create template'} help={PAIRS_HELP} />
      <View style={styles.card}>
        <Text style={styles.strong}>A. Route details</Text>
        <MileageAnchor field="name">
          <MileageField
            hint="A name for this route allowance template."
            example="Dar es Salaam → Lubumbashi"
            error={issueOf('name')}
          >
            <FormTextField
              label="Template name  Required"
              placeholder="Template name"
              autoCorrect={false}
              value={draft.name}
              onChangeText={(name) => viewModel.change({ name })}
            />
          </MileageField>
        </MileageAnchor>
        <ReadFailure message={locations.message} onRetry={viewModel.load} />
        <MileageAnchor field="origin">
          <AssignmentMultiSelect
            label="From / Origin (searchable, chips)"
            placeholder="Search origin locations"
            options={places}
            selectedIds={draft.originIds}
            onChange={(originIds) => viewModel.change({ originIds })}
            query={draft.originSearch}
            onQueryChange={(originSearch) => viewModel.change({ originSearch })}
            error={issueOf('origin')}
          />
        </MileageAnchor>
        <MileageAnchor field="destination">
          <AssignmentMultiSelect
            label="To / Destination (searchable, chips)"
            placeholder="Search destination locations"
            options={places}
            selectedIds={draft.destinationIds}
            onChange={(destinationIds) => viewModel.change({ destinationIds })}
            query={draft.destinationSearch}
            onQueryChange={(destinationSearch) => viewModel.change({ destinationSearch })}
            error={issueOf('destination')}
          />
        </MileageAnchor>
        <MileageField hint="Creates a location that other templates can use too.">
          <View style={[styles.row, BOTTOM]}>
            <FormTextField
              label="Add a stored location  Optional"
              placeholder="Location name"
              value={newLocation}
              onChangeText={(text) => viewModel.store.setState({ newLocation: text })}
              containerStyle={styles.field}
            />
            <ActionButton
              label="Add location"
              tone="plain"
              busy={busy.has('location')}
              onPress={() => void viewModel.addLocation()}
            />
          </View>
        </MileageField>
        <MileageAnchor field="pairs">
          <Pairs viewModel={viewModel} pairs={pairs} />
        </MileageAnchor>
        <MileageAnchor field="from">
          <View style={DATE}>
            <DatePickField
              label="Effective from (required)"
              value={draft.from}
              proposesToday={!isOpen}
              onChange={(from) => viewModel.change({ from })}
              error={issueOf('from')}
            />
          </View>
        </MileageAnchor>
        <MileageAnchor field="supplier">
          <MileageField hint={SUPPLIER_HELP} error={issueOf('supplier')}>
            <SupplierTypeaheadSelect
              token={token}
              label="Expense allocation supplier (required)"
              placeholder="Search supplier"
              extraOptions={supplierOptions}
              {...choicePickerProps(draft.supplier, (supplier) => viewModel.change({ supplier }))}
            />
          </MileageField>
        </MileageAnchor>
        {mode === 'percent' ? (
          <MileageField hint="Required for percentage stages. Each stage is a share of this total.">
            <FormTextField
              label="Template total (TZS)  Required"
              placeholder="Template total in TZS"
              number="amount"
              value={draft.total}
              onChangeText={(text) => viewModel.change({ total: formatDecimalAmountTyping(text) })}
            />
          </MileageField>
        ) : (
          <Text style={styles.hint}>
            Amount mode: template total is calculated from stage amounts so you do not enter the same total twice.
          </Text>
        )}
      </View>
      <MileageAnchor field="stages">
        <PageHead title="B. Mileage stages" help={STAGES_HELP} />
      </MileageAnchor>
      <Stages viewModel={viewModel} stages={draft.stages} />
      <View style={styles.card}>
        <PageHead title="Save mileage template" help={SAVE_HELP} />
        {draft.saved !== '' && (
          <Text role="status" style={styles.strong}>
            {draft.saved}
          </Text>
        )}
        {firstIssue ? <MileageIssue {...firstIssue} /> : <Text style={styles.text}>{formatTemplateTotal(draft)}</Text>}
        {isOpen && pairs.length > 0 && <Text style={styles.text}>{`This save affects: ${affected(pairs)}.`}</Text>}
        <View style={styles.row}>
          <ActionButton
            label={isOpen ? 'Save changes' : 'Save template'}
            busy={busy.has('template')}
            disabled={isMileageSetupSaving(state)}
            onPress={() => void viewModel.saveTemplate()}
          />
          <ActionButton label="Cancel / new template" tone="plain" onPress={() => void viewModel.startNew()} />
        </View>
      </View>
    </View>
  );
}

/**
 * The text field has a label above its input, so the button is aligned to the bottom edge to stand
 * level with the input. The const assertion keeps the literal type that the style property
 * expects; a plain string would not fit it.
 */
const BOTTOM = { alignItems: 'flex-end' } as const;
const DATE = { maxWidth: 240 };

/**
 * Names the pairs that a save touches, leaving out the excluded ones. With two pairs of which one
 * is excluded, one name remains. If all are excluded, the join gives an empty string, and the
 * fallback words take its place.
 */
function affected(pairs: readonly MileagePair[]): string {
  const included = pairs.filter(({ excluded }) => !excluded);
  return included.map(formatMileagePair).join(', ') || 'no included pairs';
}

/**
 * Lists the pairs and lets a press include or exclude each one. The pairs arrive ready made from
 * the editor, but the exclusions are changed in the draft, so a press shows its effect after the
 * store has changed and the editor has derived the pairs again.
 */
function Pairs({
  viewModel,
  pairs,
}: {
  readonly viewModel: MileageSetupViewModel;
  readonly pairs: readonly MileagePair[];
}) {
  const styles = useStyles(buildCardPageStyles);
  const { draft, busy } = useStore(viewModel.store);
  // Adds the key if it is absent and takes it out if it is present. From [k1], a press on k2 gives
  // [k1, k2], and a second press on k2 gives [k1] again. Both branches build a new array, so the
  // one in the current draft stays untouched.
  const toggle = (key: string) => {
    const { excluded } = draft;
    viewModel.change({
      excluded: excluded.includes(key) ? excluded.filter((each) => each !== key) : [...excluded, key],
    });
  };
  return (
    <View>
      <View style={styles.links}>
        <ActionButton
          label="Preview origin–destination pairs"
          accessibilityLabel="Preview origin-destination pairs"
          tone="quiet"
          busy={busy.has('pairs')}
          onPress={() => void viewModel.previewPairs()}
        />
      </View>
      {pairs.map((pair) => {
        // The state is part of the words, and the same words serve as the accessible label. A
        // screen reader user therefore hears whether the pair is included, which the text style
        // alone would not tell.
        const words = `${formatMileagePair(pair)} · ${pair.excluded ? 'Excluded from this template' : 'Included'}`;
        return (
          <Pressable
            key={pair.key}
            role="button"
            aria-label={words}
            onPress={() => toggle(pair.key)}
            style={({ pressed }) => [PAIR, { opacity: pressed ? 0.6 : 1 }]}
          >
            <Text style={pair.excluded ? styles.hint : styles.strong}>{words}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The minimum height keeps a one-line row large enough to press with a finger.
 */
const PAIR = { minHeight: 44, justifyContent: 'center' } as const;

/**
 * Shows one card per stage and applies the edits to the stage list in the draft. Cards are keyed
 * by stage id and not by position or name, so a card keeps its input state while its stage is
 * renamed or moved. A new stage takes the mode of the first one, so that adding it does not mix
 * modes; with no stages left, makeStage gets undefined and picks the mode itself.
 */
function Stages({
  viewModel,
  stages,
}: {
  readonly viewModel: MileageSetupViewModel;
  readonly stages: readonly MileageStageDraft[];
}) {
  // These callbacks never change, so that only the card of a changed stage renders again.
  const change = useCallback(
    (next: (stages: readonly MileageStageDraft[]) => readonly MileageStageDraft[]) =>
      viewModel.change({ stages: next(viewModel.store.getState().draft.stages) }),
    [viewModel],
  );
  // The id is left out of the type of the change, since it is both the key of the card and the way
  // to find the stage again.
  const onChange = useCallback(
    (id: string, part: Partial<Omit<MileageStageDraft, 'id'>>) => change((all) => updateMileageStage(all, id, part)),
    [change],
  );
  // Each edit passes a function, not a finished list. It runs on the draft read from the store at
  // that moment, so two edits before the next render build on each other, and the callbacks need
  // not depend on the stages.
  const onMove = useCallback((id: string, step: -1 | 1) => change((all) => moveMileageStage(all, id, step)), [change]);
  // Filters by id, so the order of the other stages stays as it was, and an id that is already
  // gone changes nothing in the content.
  const onRemove = useCallback((id: string) => change((all) => all.filter((stage) => stage.id !== id)), [change]);
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      {stages.map((stage, index) => (
        <MileageStageCard
          key={stage.id}
          stage={stage}
          index={index}
          count={stages.length}
          onChange={onChange}
          onMove={onMove}
          onRemove={onRemove}
        />
      ))}
      <View style={styles.row}>
        <ActionButton
          label="+ Add stage"
          tone="plain"
          onPress={() => change((all) => [...all, makeStage(all[0]?.mode)])}
        />
      </View>
    </>
  );
}
