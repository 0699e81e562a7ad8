/*
 * Lets the user pick trucks for a cost group and, unless the split is equal, enter a share for
 * each. The selection and the method come from the parent; each action builds a new list and hands
 * it to `onChange`. `SharePicker` does the searching and paging, while this code supplies the
 * truck texts and the share field that suits the method. Below the selection, the shares are
 * checked again on every render, so the message follows the typing.
 */
import { Text } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { SharePicker } from './SharePicker';
import {
  type ChosenTruck,
  matchingTrucks,
  mergeMatchingSelection,
  removeSelectedRecord,
  toggleTruckSelection,
  truckPickRowFromOption,
} from './truckSelection';
import { type GroupMethod, validateGroupTruckShares } from './truckShares';

interface TruckCostGroupPickerProps {
  readonly trucks: readonly TypeaheadOption[];
  /**
   * Decides whether a share field is shown, how it is labelled and how its text is treated.
   */
  readonly method: GroupMethod;
  readonly chosenTrucks: readonly ChosenTruck[];
  /**
   * Receives the whole new selection, in which shares are still text.
   */
  onChange(chosen: readonly ChosenTruck[]): void;
}

const HELP =
  'Search plate or Registration Name. Tick several trucks. Searching or changing pages keeps the trucks already ticked. Select all matching includes every truck that matches this search, not only the current page. Equal split does not need a share on each truck.';
/**
 * Has no entry for `equal`, which shows no field. The lookups stand in the branch where that
 * method is already ruled out.
 */
const SHARES = { percent: 'Percent', weight: 'Weight', fixed: 'Amount' } as const;
const NO_OWNER = 'Owner not recorded';

/**
 * For a selected truck, the owner is taken from the record, then from the options by id, and
 * finally replaced by a fixed text. The registration name is left out when it equals the label, so
 * the same text isn't shown twice.
 */
export function TruckCostGroupPicker({ trucks, method, chosenTrucks: chosen, onChange }: TruckCostGroupPickerProps) {
  const styles = useStyles(buildCardPageStyles);
  // Rows without an id are dropped before the owner map is built, because an empty id couldn't
  // identify a truck.
  const rows = trucks.map(truckPickRowFromOption).filter(({ id }) => id);
  // Saved groups don't contain the trucks' owners, so they are looked up here.
  const owners = new Map(rows.map(({ id, ownerName }) => [id, ownerName]));
  return (
    <SharePicker
      title="Trucks"
      what="truck"
      help={HELP}
      placeholder="Search plate or Registration Name"
      rows={rows}
      matching={matchingTrucks}
      chosen={chosen}
      onToggle={(row) => onChange(toggleTruckSelection(chosen, row))}
      onAddAll={(matching) => onChange(mergeMatchingSelection(chosen, matching))}
      onClear={() => onChange([])}
      textOf={({ plate, ownerName, registrationName }) =>
        joinFilled([plate, ownerName || NO_OWNER, registrationName], ' · ')
      }
      renderChosen={({ id, label, ownerName, registrationName, share }) => (
        <>
          <Text style={[styles.text, NAME]}>
            {joinFilled(
              [label, ownerName || owners.get(id) || NO_OWNER, registrationName !== label && registrationName],
              ' · ',
            )}
          </Text>
          {method === 'equal' ? (
            <Text style={styles.hint}>Equal split</Text>
          ) : (
            <FormTextField
              accessibilityLabel={`${SHARES[method]} for ${label}`}
              placeholder={SHARES[method]}
              number={method === 'fixed' ? 'amount' : 'quantity'}
              value={share}
              onChangeText={(text) => {
                // Only fixed amounts are reformatted while typing; percentages and weights are
                // stored exactly as entered.
                const typed = method === 'fixed' ? formatDecimalAmountTyping(text) : text;
                // Copies just the truck with this id. The others keep their objects and places, so
                // lines don't jump during typing.
                onChange(chosen.map((one) => (one.id === id ? { ...one, share: typed } : one)));
              }}
              containerStyle={method === 'fixed' ? AMOUNT : SHARE}
            />
          )}
          <ActionButton
            tone="quiet"
            label="Remove"
            accessibilityLabel={`Remove ${label}`}
            onPress={() => onChange(removeSelectedRecord(chosen, id))}
          />
        </>
      )}
    >
      <SplitCheck method={method} trucks={chosen} />
    </SharePicker>
  );
}

const NO_TRUCKS =
  'No trucks selected. You can save the group name now and add trucks later. A calculated split needs at least two trucks.';

/**
 * Shows one line about the split: advice for an empty group, the remainder note if the shares
 * pass, or the error if they don't. It only informs and doesn't stop the parent from saving.
 */
function SplitCheck({ method, trucks }: { readonly method: GroupMethod; readonly trucks: readonly ChosenTruck[] }) {
  const styles = useStyles(buildCardPageStyles);
  // Comes before the validation, so a group without trucks gets advice in the hint style and not
  // an error.
  if (trucks.length === 0) return <Text style={styles.hint}>{NO_TRUCKS}</Text>;
  const check = validateGroupTruckShares(method, trucks);
  return <Text style={check.ok ? styles.hint : styles.message}>{check.ok ? check.remainderNote : check.error}</Text>;
}

const NAME = { flexGrow: 1, flexBasis: 90, maxWidth: '100%' };
const SHARE = { width: 92 };
/**
 * Wider than `SHARE`, as a money amount needs more room than a percentage or weight.
 */
const AMOUNT = { width: 128 };
