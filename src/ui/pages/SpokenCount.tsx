import { Text, type TextStyle } from 'react-native';

interface SpokenCountProps {
  /** What is read, such as "Trips". */
  readonly title: string;
  readonly isLoading: boolean;
  /** Of its records, also in words such as "500+"; null where nobody knows it. */
  readonly count: number | string | null;
}

/** Tells whoever hears the page that something is on its way, and then how much of it there is. */
export function SpokenCount({ title, isLoading, count }: SpokenCountProps) {
  const found = count === null ? '' : `${title}: ${count} ${String(count) === '1' ? 'record' : 'records'}`;
  return (
    <Text role="status" aria-live="polite" style={onlyHeard}>
      {isLoading ? `${title}: loading` : found}
    </Text>
  );
}

/** The look of what the page shows in another way. */
export const onlyHeard: TextStyle = { position: 'absolute', width: 1, height: 1, overflow: 'hidden', opacity: 0 };
