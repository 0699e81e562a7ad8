import { createNavigationContainerRef, type ParamListBase, StackActions } from '@react-navigation/native';

/** Reaches the navigation from outside any screen. */
export const navigationRef = createNavigationContainerRef<ParamListBase>();

/**
 * Brings the main screens to the front, on one of their tabs when it is named and the user has it. Use this and not
 * `navigate('Main')`, which would lay a second set of them over another screen of the root.
 */
export function showMainScreens(tab?: string, params?: object): void {
  if (!navigationRef.isReady()) return;
  const main = navigationRef.getRootState()?.routes.find(({ name }) => name === 'Main');
  const hasTab = tab && (main?.state?.routeNames?.includes(tab) ?? true);
  navigationRef.dispatch(StackActions.popTo('Main', hasTab ? { screen: tab, params } : undefined));
}
