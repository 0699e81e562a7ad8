import type { ComponentType, ReactNode } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

const toCome = new WeakSet<object>();

/** Holds the place of a panel that isn't built yet, and says so. */
export function panelToCome<Props extends object>(what: string): ComponentType<Props> {
  return markedToCome(() => <PanelToCome what={what} />);
}

function markedToCome<Props extends object>(place: ComponentType<Props>): ComponentType<Props> {
  toCome.add(place);
  return place;
}

/** Null for one that isn't built yet: where it is one of several choices, it isn't offered. */
export function onceBuilt<Props extends object>(Panel: ComponentType<Props>): ComponentType<Props> | null {
  return toCome.has(Panel) ? null : Panel;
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
