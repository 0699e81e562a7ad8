import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import type { OpenListSetup } from '@/resource-list/contract/openList';

import { isNewVisit } from './isNewVisit';

/**
 * True if the list was opened again, or with another value of these properties. Then reset the state that depends on
 * them: an invoice opened from a notification must show, whatever filter was set before.
 */
export function isListReopened(
  now: OpenListSetup,
  before: OpenListSetup,
  ...properties: readonly (keyof ResourceListScreenProps)[]
): boolean {
  return (
    now.flags !== before.flags ||
    now.props.opening !== before.props.opening ||
    isNewVisit(now, before) ||
    properties.some((name) => now.props[name] !== before.props[name])
  );
}
