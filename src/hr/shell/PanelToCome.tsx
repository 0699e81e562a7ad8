import type { ComponentType, ReactNode } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

/** Holds the place of a panel that isn't built yet, and says so. */
export function panelToCome<Props extends object>(what: string): ComponentType<Props> {
  return () => <PanelToCome what={what} />;
}

function PanelToCome({ what }: { readonly what: string }) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.card}>
      <Text style={styles.hint}>{`${what} is not ready yet.`}</Text>
    </View>
  );
}

/** The same for one that only frames what it is given. */
export function emptyPanel<Props extends { readonly children: ReactNode }>(): ComponentType<Props> {
  return ({ children }: Props) => children;
}
