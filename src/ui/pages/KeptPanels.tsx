import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PanelOnView, useOnView } from '@/core/navigation/useOnView';
import { PREMIUM_SPACE } from '@/core/theme/palette';

interface KeptPanelsProps<Name extends string> {
  readonly shown: Name;
  renderPanel(name: Name): ReactNode;
}

/** One panel at a time. Whoever comes back to another one finds it as it was left, half-typed forms too. */
export function KeptPanels<Name extends string>({ shown, renderPanel }: KeptPanelsProps<Name>) {
  const isOnView = useOnView();
  const [opened, setOpened] = useState<readonly Name[]>([shown]);
  if (!opened.includes(shown)) setOpened([...opened, shown]);
  return opened.map((name) => (
    <View key={name} style={name === shown ? styles.shown : styles.hidden}>
      <PanelOnView value={isOnView && name === shown}>{renderPanel(name)}</PanelOnView>
    </View>
  ));
}

const styles = StyleSheet.create({ shown: { gap: PREMIUM_SPACE.md }, hidden: { display: 'none' } });
