import type { ViewStyle } from 'react-native';

/** On phones, the first column scrolls sideways with the others. */
export const frozenColumnStyle: ViewStyle = { minWidth: 132 };
