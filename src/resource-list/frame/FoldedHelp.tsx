import { type PropsWithChildren, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { HelpSign } from '@/ui/buttons/HelpSign';

import { SummaryNote } from './SummaryText';

/** Part of the header with an explanation that opens on a press, so that it doesn't push the rows down. */
export function FoldedHelp({ text, children }: PropsWithChildren<{ readonly text: string }>) {
  const { isWide } = useLayoutBreakpoint();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <View style={[styles.line, isWide && styles.centred]}>
        <View style={[styles.beside, isWide && styles.inOneLine]}>{children}</View>
        <HelpSign label="About this list" isOpen={isOpen} onToggle={() => setOpen(!isOpen)} />
      </View>
      {isOpen && <SummaryNote text={text} />}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexGrow: 1, maxWidth: '100%', flexDirection: 'row', alignItems: 'flex-start' },
  centred: { alignItems: 'center' },
  beside: { flexGrow: 1, flexShrink: 1, gap: 2 },
  inOneLine: { flexGrow: 0, flexDirection: 'row', flexWrap: 'wrap' },
});
