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
  const { token, truckId, tripId, isTripUnread } = props;
  return <Breakdowns key={[token, truckId, tripId, isTripUnread].join(' ')} {...props} />;
}

function Breakdowns(props: BreakdownProps) {
  const { t } = useDriverLanguage();
  const [viewModel] = useState(() => createBreakdownsViewModel(props));
  useAutoReload(viewModel);
  const restore = useEffectEvent(() => viewModel.restore(t));
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each view model
  useEffect(() => void restore(), [viewModel]);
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
