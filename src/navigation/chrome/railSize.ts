import type { ViewStyle } from 'react-native';

export const CEO_SIDE_NAV_EXPANDED_WIDTH = 232;
export const CEO_SIDE_NAV_COLLAPSED_WIDTH = 72;

/** The sidebar has a fixed width, whatever the page needs. In a drawer, it fills the drawer. */
export function ceoSideNavRailSizeStyle(collapsed: boolean, drawerMode = false): ViewStyle {
  if (drawerMode) return { width: '100%' };
  const width = collapsed ? CEO_SIDE_NAV_COLLAPSED_WIDTH : CEO_SIDE_NAV_EXPANDED_WIDTH;
  return { width, minWidth: width, maxWidth: width, flexBasis: width, flexGrow: 0, flexShrink: 0 };
}

/** Leaves part of the page visible, where a press closes the drawer. */
export function drawerWidth(windowWidth: number): number {
  const comfortable = Math.min(300, Math.max(260, Math.round(windowWidth * 0.82)));
  return Math.min(comfortable, Math.round(windowWidth * 0.86));
}
