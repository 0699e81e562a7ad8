import { useRef } from 'react';
import type { ScrollView } from 'react-native';

import { dailyWorkFromInitial } from '@/navigation/modules/dailyWork';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { ScreenNote } from '@/navigation/screens/ScreenNote';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { SettlementBatchPanel } from './SettlementBatchPanel';

/** The payments of the approvals module. Until its requests are built, it says so when it is opened for them. */
export function MakePaymentScreen({ token, focusId, initialWork }: AppScreenProps['RequestsApprovalsPanel']) {
  const page = useRef<ScrollView>(null);
  if (dailyWorkFromInitial(initialWork) !== 'make_payment') {
    return <ScreenNote text="This part of the app is not ready yet." />;
  }
  return (
    <FormScrollView ref={page} nestedScrollEnabled>
      <SettlementBatchPanel
        token={token}
        focusId={focusId}
        queueFilter={initialWork}
        showTop={() => page.current?.scrollTo({ y: 0, animated: false })}
      />
    </FormScrollView>
  );
}
