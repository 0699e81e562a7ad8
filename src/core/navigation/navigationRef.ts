import { createNavigationContainerRef, type ParamListBase, StackActions } from '@react-navigation/native';

/** Reaches the navigation from outside any screen. */
export const navigationRef = createNavigationContainerRef<ParamListBase>();

/**
 * Brings the main screens to the front, on one of their tabs when it is named. Use this and not
 * `navigate('Main')`, which would lay a second set of them over another screen of the root.
 */
export function showMainScreens(tab?: string, params?: object): void {
  if (!navigationRef.isReady()) return;
  navigationRef.dispatch(StackActions.popTo('Main', tab ? { screen: tab, params } : undefined));
}
