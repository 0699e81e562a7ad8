import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { Notice } from '@/ui/pages/Notice';

import { DriverReadFailure } from '../DriverReadFailure';
import type { BreakdownProps } from '../driverPanels';
import { DRIVER_BUTTON_HEIGHT } from '../driverStyles';
import { Waiting } from '../Waiting';
import { BreakdownCard } from './BreakdownCard';
import { BreakdownForm } from './BreakdownForm';
import { createBreakdownsViewModel } from './breakdownsViewModel';

export function DriverTripBreakdownPanel(props: BreakdownProps) {
  return <Breakdowns key={props.token} {...props} />;
}

function Breakdowns(props: BreakdownProps) {
  const { t } = useDriverLanguage();
  const { token, truckId, tripId, isTripUnread } = props;
  const [viewModel] = useState(() => createBreakdownsViewModel(token));
  useAutoReload(viewModel);
  const restore = useEffectEvent(() => {
    // The last message may say that the trip hasn't loaded yet, or that there is no truck.
    viewModel.store.setState({ message: NO_MESSAGE });
    void viewModel.restore(t);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: at first, and when the trip has loaded or changed
  useEffect(() => restore(), [viewModel, truckId, tripId, isTripUnread]);
  const { reports, isFormOpen, message } = useStore(viewModel.store);
  const [openId, setOpenId] = useState('');
  return (
    <>
      {isFormOpen ? (
        <BreakdownForm viewModel={viewModel} {...props} />
      ) : (
        <View style={layout.closed}>
          <Notice message={message} />
          <ActionButton
            // Less prominent while a repair waits for the driver's confirmation, because the button for that matters
            // more.
            tone={reports.value?.some(({ awaitsDriver }) => awaitsDriver) ? 'plain' : 'primary'}
            label="New report / Ripoti mpya"
            icon="add"
            style={layout.big}
            onPress={() => viewModel.store.setState({ isFormOpen: true, message: NO_MESSAGE })}
          />
        </View>
      )}
      <DriverReadFailure
        read={reports}
        words={t('Hatukuweza kufungua ripoti zako.', "Couldn't load your reports.")}
        onRetry={viewModel.load}
      />
      {reports.status === 'loading' && <Waiting />}
      <ShownInParts
        items={reports.value ?? []}
        renderItem={(report) => (
          <BreakdownCard
            key={report.id}
            viewModel={viewModel}
            report={report}
            panel={props}
            isOpen={report.id === openId}
            onToggle={() => setOpenId(report.id === openId ? '' : report.id)}
          />
        )}
        more={t('Onyesha zaidi', 'Show more')}
      />
    </>
  );
}

const layout = StyleSheet.create({
  closed: { gap: PREMIUM_SPACE.sm },
  big: { minHeight: DRIVER_BUTTON_HEIGHT },
});
