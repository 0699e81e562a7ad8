import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { NoticeInSight } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { PayrollMonthField } from '../PayrollMonthField';
import type { MonthFiguresState, MonthFiguresViewModel } from './monthFiguresViewModel';

interface MonthChoiceProps {
  readonly viewModel: MonthFiguresViewModel;
  readonly state: MonthFiguresState;
  /** Names the month field for screen readers, because the page has several. */
  readonly of: string;
  readonly button?: string;
}

/** Chooses a card's month, and says if the figures are from another month or couldn't be loaded. */
export function MonthChoice({ viewModel, state, of, button }: MonthChoiceProps) {
  const styles = useStyles(buildCardPageStyles);
  const { typed, read, reading, message } = state;
  const shown = read.value?.month;
  return (
    <>
      <View style={[styles.row, BOTTOM]}>
        <PayrollMonthField name={`Payroll month of ${of}`} value={typed} onChange={viewModel.typeMonth} />
        {button && (
          <ActionButton tone="plain" label={button} busy={reading > 0} onPress={() => void viewModel.readTyped()} />
        )}
      </View>
      {reading > 0 && !shown && <Text style={styles.hint}>Loading…</Text>}
      <ReadFailure message={read.message} busy={reading > 0} onRetry={viewModel.load} />
      {shown && shown !== typed && (
        <Text role="status" style={styles.message}>{`The figures below are for ${shown}.`}</Text>
      )}
      <NoticeInSight message={message} />
    </>
  );
}

const BOTTOM = { alignItems: 'flex-end' } as const;
