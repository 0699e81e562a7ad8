import { Text } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { HistoryCard } from './HistoryCard';
import { changeWhoPostedState, type PostingHistoryProps } from './postingHistoryState';

const WhoPostedReport = createLazyComponent(async () => (await import('./WhoPostedReport')).WhoPostedReport);

export function WhoPostedCard({ data, history }: PostingHistoryProps) {
  const styles = useStyles(buildCardPageStyles);
  const isShown = useStore(history, ({ whoPosted }) => whoPosted.isShown);
  return (
    <HistoryCard
      title="Who Posted (By Date)"
      isShown={isShown}
      onToggle={() => changeWhoPostedState(history, { isShown: !isShown })}
    >
      {isShown ? (
        <WhoPostedReport data={data} history={history} />
      ) : (
        <Text style={styles.hint}>Tap Show kuona details za nani kapost na records zao.</Text>
      )}
    </HistoryCard>
  );
}
