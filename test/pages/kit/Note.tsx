import { Text } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';

/** Text for the test to read. */
export function Note({ text }: { readonly text: string }) {
  const { palette } = usePremiumTheme();
  return <Text style={{ color: palette.muted }}>{text}</Text>;
}
