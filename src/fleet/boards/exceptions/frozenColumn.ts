import type { ViewStyle } from 'react-native';

/** Phones have no column that stays while the others move. */
export const frozenColumnStyle: ViewStyle = { minWidth: 132 };
