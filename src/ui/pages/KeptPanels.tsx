import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PanelOnView, useOnView } from '@/core/navigation/useOnView';
import { PREMIUM_SPACE } from '@/core/theme/palette';

interface KeptPanelsProps<Name extends string> {
  readonly shown: Name;
  renderPanel(name: Name): ReactNode;
}

/** Shows one panel at a time. The hidden ones keep their state, including half-typed forms. */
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
