/** The views inside a tracked route, loaded together. */
export { RoutePanels } from './RoutePanels';
export { TrackingDetails } from './TrackingDetails';
