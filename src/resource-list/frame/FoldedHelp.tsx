import { type PropsWithChildren, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { Icon } from '@/ui/icons/Icon';

import { SummaryNote } from './SummaryText';

/** A part of the header, and behind a button what it means: explanations must not push the rows down. */
export function FoldedHelp({ text, children }: PropsWithChildren<{ readonly text: string }>) {
  const { palette } = usePremiumTheme();
  const { isWide } = useLayoutBreakpoint();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <View style={[styles.line, isWide && styles.centred]}>
        <View style={[styles.beside, isWide && styles.inOneLine]}>{children}</View>
        <Pressable
          role="button"
          aria-label="About this list"
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={styles.button}
        >
          <Icon name={isOpen ? 'information-circle' : 'information-circle-outline'} color={accentText(palette)} />
        </Pressable>
      </View>
      {isOpen && <SummaryNote text={text} />}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexGrow: 1, flexDirection: 'row', alignItems: 'flex-start' },
  centred: { alignItems: 'center' },
  beside: { flexGrow: 1, flexShrink: 1, gap: 2 },
  inOneLine: { flexGrow: 0, flexDirection: 'row', flexWrap: 'wrap' },
  // As high as one line of beside, however large the finger's target is.
  button: { width: 44, height: 44, marginVertical: -13, alignItems: 'center', justifyContent: 'center' },
});
