import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { HelpSign } from '@/ui/buttons/HelpSign';

interface PageHeadProps {
  readonly title: string;
  /** Explains how the page works. Without it, there is no help button. */
  readonly help?: string;
}

/** The title of a page, with a button that shows the help. */
export function PageHead({ title, help }: PageHeadProps) {
  const styles = useStyles(buildStyles);
  const [isOpen, setOpen] = useState(false);
  return (
    <View style={styles.head}>
      <View style={styles.line}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        {help && <HelpSign label={`About ${title}`} isOpen={isOpen} onToggle={() => setOpen(!isOpen)} />}
      </View>
      {isOpen && <Text style={styles.help}>{help}</Text>}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    head: { flexShrink: 1 },
    line: { flexDirection: 'row', alignItems: 'center' },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    help: { paddingTop: PREMIUM_SPACE.xs, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
