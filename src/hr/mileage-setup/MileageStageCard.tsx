import { memo } from 'react';
import { Text, View } from 'react-native';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { Icon } from '@/ui/icons/Icon';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { MileageField } from './mileageFields';
import type { MileageStageDraft, MileageStageMode } from './stageCards';

interface MileageStageCardProps {
  readonly stage: MileageStageDraft;
  /** Starts at 0. */
  readonly index: number;
  readonly count: number;
  onChange(id: string, part: Partial<Omit<MileageStageDraft, 'id'>>): void;
  onMove(id: string, step: -1 | 1): void;
  onRemove(id: string): void;
}

const MODES = [
  ['fixed', 'Amount (TZS)'],
  ['percent', 'Percentage (%)'],
] as const;
const VALUES = {
  fixed: {
    label: 'Stage amount (TZS)  Required',
    placeholder: 'TZS amount',
    hint: 'Enter the TZS amount for this location only.',
  },
  percent: {
    label: 'Percentage of template total  Required',
    placeholder: 'Percent',
    hint: '50 means 50 percent, not TZS 50.',
  },
} as const;
const APPROVAL = {
  on: [
    'Extra stage approval is ON',
    'This stage still needs its own extra approval in addition to the normal mileage request approval.',
  ],
  off: [
    'Extra stage approval is OFF',
    'This stage uses the normal mileage request approval only. No extra stage approval is required.',
  ],
} as const;

/** One stage of a route. Memoized, so that typing in one card doesn't render the others. */
export const MileageStageCard = memo(function MileageStageCard({
  stage,
  index,
  count,
  onChange,
  onMove,
  onRemove,
}: MileageStageCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { id, name, mode, value, requiresApproval, geofence } = stage;
  const title = `Stage ${index + 1} of ${count}`;
  const words = VALUES[mode];
  const [approval, approvalHint] = APPROVAL[requiresApproval ? 'on' : 'off'];
  const choose = (next: MileageStageMode) => next !== mode && onChange(id, { mode: next, value: '' });
  return (
    <View role="group" aria-label={title} style={styles.card}>
      <Text style={styles.strong}>{title}</Text>
      <View style={styles.fields}>
        <View style={styles.field}>
          <MileageField hint="The place this allowance is for." example="Dar es Salaam or Tunduma">
            <FormTextField
              label="Stage / location name  Required"
              placeholder="Location name"
              autoCorrect={false}
              value={name}
              onChangeText={(text) => onChange(id, { name: text })}
            />
          </MileageField>
        </View>
        <View style={styles.field}>
          <MileageField hint={words.hint}>
            <FormTextField
              label={words.label}
              placeholder={words.placeholder}
              number={mode === 'fixed' ? 'amount' : 'quantity'}
              value={value}
              onChangeText={(text) =>
                onChange(id, { value: formatDecimalAmountTyping(text, mode === 'fixed' ? 2 : -1) })
              }
            />
          </MileageField>
        </View>
        <View style={styles.field}>
          <MileageField hint="Optional. Maps this stage to a stored fence name. Leave blank if the location is not on GPS yet.">
            <FormTextField
              label="GPS / geofence mapping  Optional"
              placeholder="Geofence name if known"
              autoCorrect={false}
              value={geofence}
              onChangeText={(text) => onChange(id, { geofence: text })}
            />
          </MileageField>
        </View>
      </View>
      <View role="group" aria-label={`Pay this stage as, ${title}`} style={styles.row}>
        <Text style={styles.strong}>Pay this stage as</Text>
        {MODES.map(([each, label]) => (
          <ChoiceChip key={each} label={label} selected={each === mode} onPress={() => choose(each)} />
        ))}
      </View>
      <Text style={styles.hint}>
        Amount is TZS. Percentage is a share of the template total. Switching clears the number so 50% is not saved as
        TZS 50.
      </Text>
      <CheckPressable
        checked={requiresApproval}
        aria-label={approval}
        onPress={() => onChange(id, { requiresApproval: !requiresApproval })}
        style={[styles.row, TICK]}
      >
        <Icon name={requiresApproval ? 'checkbox' : 'square-outline'} size={22} color={styles.text.color} />
        <View style={SHRINKS}>
          <Text style={styles.strong}>{approval}</Text>
          <Text style={styles.hint}>{approvalHint}</Text>
        </View>
      </CheckPressable>
      <View style={styles.links}>
        <ActionButton label="Move up" tone="quiet" disabled={index === 0} onPress={() => onMove(id, -1)} />
        <ActionButton label="Move down" tone="quiet" disabled={index === count - 1} onPress={() => onMove(id, 1)} />
        <ActionButton label="Remove" tone="quiet" onPress={() => onRemove(id)} />
      </View>
    </View>
  );
});

const TICK = { minHeight: 44, flexWrap: 'nowrap' } as const;
const SHRINKS = { flexShrink: 1 };
