import { Text } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';

/** What a test page tells its test. */
export function Note({ text }: { readonly text: string }) {
  const { palette } = usePremiumTheme();
  return <Text style={{ color: palette.muted }}>{text}</Text>;
}
