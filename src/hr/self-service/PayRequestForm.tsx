import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { SendRequest } from '@/ui/requests/SendRequest';

import type { MyHrViewModel } from './myHrViewModel';

interface PayRequestFormProps {
  readonly viewModel: MyHrViewModel;
  readonly children?: ReactNode;
}

export function PayRequestForm({ viewModel, children }: PayRequestFormProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const kinds = [
    { id: 'advance', label: 'Advance' },
    { id: 'salary', label: t('Mshahara', 'Salary') },
  ] as const;
  const { status } = useStore(viewModel.store, ({ workspace }) => workspace);
  const { request } = viewModel;
  const { draft, errors } = useStore(request.store);
  return (
    <>
      <CompactChoiceRow
        label={t('Unaomba', 'Request')}
        value={draft.kind}
        options={kinds}
        onChange={(kind) => request.updateDraft({ kind })}
      />
      <View style={styles.fields}>
        <FormTextField
          label={t('Kiasi', 'Amount')}
          number="whole"
          value={draft.amount}
          error={errors.amount}
          onChangeText={(text) => request.updateDraft({ amount: formatWholeAmountTyping(text) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label={t('Sababu', 'Reason')}
          value={draft.reason}
          error={errors.reason}
          onChangeText={(reason) => request.updateDraft({ reason })}
          containerStyle={styles.field}
        />
      </View>
      {children}
      <SendRequest
        request={request}
        label={t('Tuma ombi', 'Submit request')}
        // Before the workspace has loaded, we don't know which employee the request is for.
        disabled={status === 'loading'}
        onPress={() => viewModel.submit(t)}
      />
    </>
  );
}
