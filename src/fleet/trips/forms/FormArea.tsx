import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { FORM_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

/** A form inside a card. On wide screens, its fields are side by side. */
export function FormArea({ children }: PropsWithChildren) {
  return <View style={useStyles(buildStyles).area}>{children}</View>;
}

export function FormField({ wide = false, children }: PropsWithChildren<{ readonly wide?: boolean }>) {
  return <View style={[place.field, wide && place.wide]}>{children}</View>;
}

export function FormButtons({ children }: PropsWithChildren) {
  return <View style={place.buttons}>{children}</View>;
}

const place = StyleSheet.create({
  field: { flexGrow: 1, flexShrink: 1, flexBasis: 170, maxWidth: '100%' },
  wide: { flexBasis: 260 },
  buttons: { flexBasis: '100%', flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    area: {
      width: '100%',
      maxWidth: FORM_MAX_WIDTH,
      flexDirection: 'row',
      flexWrap: 'wrap',
      columnGap: PREMIUM_SPACE.md,
      rowGap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
  });
