import type { RecordTopic } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';

interface Series {
  readonly letters: string;
  readonly topic: RecordTopic;
  /** The word for what it numbers. */
  readonly says: Meaning;
}

const SERIES: readonly Series[] = [
  { letters: 'SO', topic: 'orders', says: 'orders' },
  { letters: 'PR', topic: 'payRequests', says: 'requests' },
  { letters: 'RQ', topic: 'payRequests', says: 'requests' },
  { letters: 'BRK', topic: 'breakdowns', says: 'broken' },
];

/** What the letters of a number say it is. Those of an invoice tell whose it is, and a trip has none. */
export function seriesOf(number = ''): Series | undefined {
  const [letters] = number.toUpperCase().split(/[^A-Z]/, 1);
  return SERIES.find((series) => series.letters === letters);
}
