/*
 * Lays out the modules of a folder as titled cards on one scrolling page. The folder's keys become
 * section names, the address may narrow them to one, and each remaining name is turned back into a
 * key to load its component. Only sections that are shown are loaded through the context function
 * here.
 */
import type { ComponentType } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

/** The files of a folder, as Metro's `require.context` returns them. Each file is one section. */
interface Sections {
  /**
   * Keys are relative paths with the extension, such as "./amounts.tsx".
   */
  keys(): readonly string[];
  /**
   * The context is also callable: given a key, it returns that module. The caller states the
   * module's type, and nothing checks it at run time.
   */
  <Module>(key: string): Module;
}

interface Section {
  /**
   * A section file must have a component as its default export, which is rendered without props.
   */
  readonly default: ComponentType;
}

/**
 * Read once when the module loads. It is null without the parameter, and then no section is
 * filtered out.
 */
const wanted = new URLSearchParams(globalThis.location.search).get('section');

/** Shows all sections of a page. With `?section=pickers`, it shows only that one. */
export function SectionsPage({ sections }: { readonly sections: Sections }) {
  const styles = useStyles(buildStyles);
  // Cuts the leading "./" and the trailing ".tsx", so "./amounts.tsx" becomes "amounts". The fixed
  // lengths rely on every key having that form.
  const names = sections.keys().map((key) => key.slice(2, -4));
  return (
    <FormScrollView style={styles.page} contentContainerStyle={styles.content}>
      {names
        .filter((name) => !wanted || name === wanted)
        .map((name) => {
          // Rebuilds the exact key that the slice above took apart. The two must change together.
          const { default: Content } = sections<Section>(`./${name}.tsx`);
          return (
            <View key={name} style={styles.card}>
              <Text role="heading" style={styles.title}>
                {name}
              </Text>
              <Content />
            </View>
          );
        })}
    </FormScrollView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
    content: {
      width: '100%',
      maxWidth: 560,
      alignSelf: 'center',
      padding: PREMIUM_SPACE.md,
      gap: PREMIUM_SPACE.md,
    },
    card: {
      padding: PREMIUM_SPACE.lg,
      gap: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
  });
