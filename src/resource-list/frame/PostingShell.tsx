import { type PropsWithChildren, type Ref, useImperativeHandle, useRef } from 'react';
import { type ScrollViewInstance, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { ListViewport } from '@/resource-list/contract/openList';
import type { PostingForm } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

interface PostingShellProps extends PropsWithChildren {
  readonly form: NonNullable<PostingForm['shell']>;
  readonly viewport: Ref<ListViewport>;
}

/** Shows a form in place of the list. "Back" asks before it discards input. */
export function PostingShell({ form, viewport, children }: PostingShellProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const fields = useRef<ScrollViewInstance>(null);
  useImperativeHandle(viewport, () => ({
    scrollToTop: () => fields.current?.scrollTo({ y: 0 }),
    scrollToRow: () => {},
  }));
  const title = useListState((open) => form.title(open));
  return (
    <>
      <View style={styles.top}>
        <ActionButton label="Back" tone="plain" icon="arrow-back" onPress={() => form.leave(list)} />
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
      </View>
      <FormScrollView ref={fields}>{children}</FormScrollView>
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    top: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
      backgroundColor: palette.card,
    },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.section, fontWeight: '700', color: palette.ink },
  });
