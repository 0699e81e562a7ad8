import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import type { CostMonthDesk, CostMonthState } from './costMonthDesk';

interface MonthChoiceProps {
  readonly desk: CostMonthDesk;
  readonly state: CostMonthState;
  /** Names the field for whoever hears it: there are several of them on the page. */
  readonly of: string;
  readonly button?: string;
}

/** Which month a card is about, and why its figures aren't newer. */
export function MonthChoice({ desk, state, of, button }: MonthChoiceProps) {
  const styles = useStyles(buildCardPageStyles);
  const { typed, read, reading, told } = state;
  const shown = read.value?.month;
  return (
    <>
      <View style={[styles.row, BOTTOM]}>
        <FormTextField
          label="Payroll month"
          accessibilityLabel={`Payroll month of ${of}`}
          placeholder="YYYY-MM"
          autoCapitalize="none"
          maxLength={7}
          value={typed}
          onChangeText={desk.typeMonth}
          containerStyle={FIELD}
        />
        {button && (
          <ActionButton tone="plain" label={button} busy={reading > 0} onPress={() => void desk.readTyped()} />
        )}
      </View>
      {reading > 0 && !shown && <Text style={styles.hint}>Loading…</Text>}
      <ReadFailure message={read.message} busy={reading > 0} onRetry={desk.load} />
      {shown && shown !== typed && (
        <Text role="status" style={styles.message}>{`Below are the figures of ${shown}.`}</Text>
      )}
      <Notice told={told} />
    </>
  );
}

const BOTTOM = { alignItems: 'flex-end' } as const;
const FIELD = { width: 160 };
