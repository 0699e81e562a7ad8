import { Image, type ImageStyle, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { HARBO_LOGO } from '@/reports/sharing/companyLogo';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';

export const HARBO_COMPANY_NAME = HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME;
export const HARBO_OFFICIAL_LOGO = HARBO_LOGO;

/** The logo is an emblem with a word to its right. At this size the word is unreadable, so it is cut off. */
const LOGO_WIDTH = 2.5;
const LOGO_HEIGHT = 0.75;

interface HarboBrandMarkProps {
  readonly showName?: boolean;
  readonly size?: number;
  readonly style?: StyleProp<ViewStyle>;
  readonly logoStyle?: StyleProp<ImageStyle>;
  readonly nameColor?: string;
  readonly accessibilityLabel?: string;
}

export function HarboBrandMark({
  showName = true,
  size = 40,
  style,
  logoStyle,
  nameColor = '#0B1C33',
  accessibilityLabel = HARBO_COMPANY_NAME,
}: HarboBrandMarkProps) {
  return (
    <View role="heading" accessible aria-label={accessibilityLabel} style={[styles.mark, style]}>
      <View style={[styles.emblem, { width: size, height: size }]}>
        <Image
          source={HARBO_OFFICIAL_LOGO}
          resizeMode="contain"
          aria-hidden
          style={[{ width: size * LOGO_WIDTH, height: size * LOGO_HEIGHT }, logoStyle]}
        />
      </View>
      {showName && <Text style={[styles.name, { color: nameColor }]}>{HARBO_COMPANY_NAME}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  mark: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
  emblem: { justifyContent: 'center', overflow: 'hidden' },
  name: { flexShrink: 1, fontSize: 12, lineHeight: 15, fontWeight: '800' },
});
