/** What opens inside a tracked route, as one chunk. */
export { RoutePanels } from './RoutePanels';
export { TrackingDetails } from './TrackingDetails';
