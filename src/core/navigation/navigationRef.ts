import { createNavigationContainerRef, type ParamListBase, StackActions } from '@react-navigation/native';

/** Gives access to the navigation from outside any screen. */
export const navigationRef = createNavigationContainerRef<ParamListBase>();

/**
 * Shows the main screens, on the given tab if the user has it. Don't use `navigate('Main')`: it can open the main
 * screens a second time, above another screen.
 */
export function showMainScreens(tab?: string, params?: object): void {
  if (!navigationRef.isReady()) return;
  const main = navigationRef.getRootState()?.routes.find(({ name }) => name === 'Main');
  const hasTab = tab && (main?.state?.routeNames?.includes(tab) ?? true);
  navigationRef.dispatch(StackActions.popTo('Main', hasTab ? { screen: tab, params } : undefined));
}
