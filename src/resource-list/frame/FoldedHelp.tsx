import { type PropsWithChildren, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { Icon } from '@/ui/icons/Icon';

import { SummaryNote } from './SummaryText';

/** A part of the header, and behind a button what it means: explanations must not push the rows down. */
export function FoldedHelp({ text, children }: PropsWithChildren<{ readonly text: string }>) {
  const { palette } = usePremiumTheme();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <View style={styles.line}>
        <View style={styles.beside}>{children}</View>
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
  line: { flexDirection: 'row', alignItems: 'flex-start' },
  beside: { flex: 1, gap: 2 },
  // As high as one line of beside, however large the finger's target is.
  button: { width: 44, height: 44, marginVertical: -13, alignItems: 'center', justifyContent: 'center' },
});
