import type { Turn } from './turn';

/**
 * Loads data only once for each message, even if the assistant tries several ways to understand it. `asked` separates
 * different queries.
 */
export function oncePerMessage<Result>(
  read: (turn: Turn, asked: string) => Promise<Result>,
): (turn: Turn, asked?: string) => Promise<Result> {
  const known = new WeakMap<object, Map<string, Promise<Result>>>();
  return (turn, asked = '') => {
    const ofMessage = known.get(turn.messageIdentity) ?? new Map<string, Promise<Result>>();
    known.set(turn.messageIdentity, ofMessage);
    const reading = ofMessage.get(asked) ?? read(turn, asked);
    ofMessage.set(asked, reading);
    return reading;
  };
}
