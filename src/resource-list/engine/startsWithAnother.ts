import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import type { ListOpening } from '@/resource-list/contract/openList';

/**
 * For a slice that begins as the screen says: true when the screen says something else, or says it once more.
 * Whoever opens an invoice from a notice sees it, whatever was filtered since the last time.
 */
export function startsWithAnother(
  now: ListOpening,
  before: ListOpening,
  ...properties: readonly (keyof ResourceListScreenProps)[]
): boolean {
  return (
    now.flags !== before.flags ||
    now.props.opening !== before.props.opening ||
    properties.some((name) => now.props[name] !== before.props[name])
  );
}
