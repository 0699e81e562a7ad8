import type { OpenListSetup } from '@/resource-list/contract/openList';

/** True when a number, an alert or a link elsewhere in the app opens the list: its slices then clear their filters. */
export function isNewVisit(now: OpenListSetup, before: OpenListSetup): boolean {
  return now.props.newVisit !== undefined && now.props.newVisit !== before.props.newVisit;
}
