import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { MyHrDesk } from './myHrDesk';

interface PayRequestFormProps {
  readonly desk: MyHrDesk;
  /** What else this request needs. */
  readonly children?: ReactNode;
}

export function PayRequestForm({ desk, children }: PayRequestFormProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const kinds = [
    { id: 'advance', label: 'Advance' },
    { id: 'salary', label: t('Mshahara', 'Salary') },
  ] as const;
  const { workspace, kind, amount, reason, errors, busy } = useStore(desk.store);
  const { setState } = desk.store;
  return (
    <>
      <CompactChoiceRow
        label={t('Unaomba', 'Request')}
        value={kind}
        options={kinds}
        onChange={(next) => setState({ kind: next })}
      />
      <View style={styles.fields}>
        <FormTextField
          label={t('Kiasi', 'Amount')}
          number="whole"
          value={amount}
          error={errors.amount}
          onChangeText={(text) => setState({ amount: formatWholeAmountTyping(text), errors: {} })}
          containerStyle={styles.small}
        />
        <FormTextField
          label={t('Sababu', 'Reason')}
          value={reason}
          error={errors.reason}
          onChangeText={(text) => setState({ reason: text, errors: {} })}
          containerStyle={styles.field}
        />
      </View>
      {children}
      <ActionButton
        label={t('Tuma ombi', 'Submit request')}
        busy={busy.has('pay request')}
        // Until then nobody knows whose request it is.
        disabled={workspace.status === 'loading'}
        onPress={() => void desk.submit(t)}
        style={styles.send}
      />
    </>
  );
}
