import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { NOTHING_TOLD } from '@/core/desks/told';
import { useDesk } from '@/core/desks/useDesk';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { Notice } from '@/ui/pages/Notice';

import { DriverReadFailure } from '../DriverReadFailure';
import type { BreakdownProps } from '../driverPanels';
import { DRIVER_BUTTON_HEIGHT } from '../driverStyles';
import { Waiting } from '../Waiting';
import { BreakdownCard } from './BreakdownCard';
import { BreakdownForm } from './BreakdownForm';
import { createBreakdownsDesk } from './breakdownsDesk';

export function DriverTripBreakdownPanel(props: BreakdownProps) {
  const { token, truckId, tripId, isTripUnread } = props;
  return <Breakdowns key={[token, truckId, tripId, isTripUnread].join(' ')} {...props} />;
}

function Breakdowns(props: BreakdownProps) {
  const { t } = useDriverLanguage();
  const [desk] = useState(() => createBreakdownsDesk(props));
  useDesk(desk);
  const restore = useEffectEvent(() => desk.restore(t));
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each desk
  useEffect(() => void restore(), [desk]);
  const { reports, isFormOpen, told } = useStore(desk.store);
  const [openId, setOpenId] = useState('');
  return (
    <>
      {isFormOpen ? (
        <BreakdownForm desk={desk} {...props} />
      ) : (
        <View style={layout.closed}>
          <Notice told={told} />
          <ActionButton
            // Less prominent while a repair waits for the driver's confirmation, because the button for that matters
            // more.
            tone={reports.value?.some(({ awaitsDriver }) => awaitsDriver) ? 'plain' : 'primary'}
            label="New report / Ripoti mpya"
            icon="add"
            style={layout.big}
            onPress={() => desk.store.setState({ isFormOpen: true, told: NOTHING_TOLD })}
          />
        </View>
      )}
      <DriverReadFailure
        read={reports}
        words={t('Hatukuweza kufungua ripoti zako.', "Couldn't load your reports.")}
        onRetry={desk.load}
      />
      {reports.status === 'loading' && <Waiting />}
      <ShownInParts
        items={reports.value ?? []}
        renderItem={(report) => (
          <BreakdownCard
            key={report.id}
            desk={desk}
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
