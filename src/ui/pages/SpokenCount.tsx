import { Text, type TextStyle } from 'react-native';

interface SpokenCountProps {
  /** What is loading, such as "Trips". */
  readonly title: string;
  readonly isLoading: boolean;
  /** Number of records, or a text such as "500+". Null if nobody knows how many there are. */
  readonly count: number | string | null;
}

/** Tells users of screen readers that records are loading, and then how many there are. */
export function SpokenCount({ title, isLoading, count }: SpokenCountProps) {
  const found = count === null ? '' : `${title}: ${count} ${String(count) === '1' ? 'record' : 'records'}`;
  return (
    <Text role="status" accessibilityLiveRegion="polite" style={screenReaderOnlyStyle}>
      {isLoading ? `${title}: loading` : found}
    </Text>
  );
}

/** Style of texts that are only for screen readers. */
export const screenReaderOnlyStyle: TextStyle = {
  position: 'absolute',
  width: 1,
  height: 1,
  overflow: 'hidden',
  opacity: 0,
};
