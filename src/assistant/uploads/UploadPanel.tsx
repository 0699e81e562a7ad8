/*
 * Draws the files that wait for an instruction, with a title, a cancel button and a sideways row
 * of file names. When their purpose is still open, it adds chips to choose it and an example of a
 * command to type. The files and their state come in as props and choices go out through
 * callbacks, so nothing is kept here.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { SideScroll } from '@/ui/lists/SideScroll';

import { HoverTip } from './HoverTip';
import { needsFilePurpose, type PendingFiles } from './pendingFiles';
import type { UploadedFile, UploadIntent } from './upload';
import { uploadIntents, uploadIntentTexts } from './uploadTexts';

/**
 * Takes the pending files as its own props, so a field added to `PendingFiles` becomes a prop of
 * the panel too.
 */
interface UploadPanelProps extends PendingFiles {
  readonly disabled: boolean;
  onChoose(intent: UploadIntent): void;
  onCancel(): void;
}

/**
 * The record must cover each kind, so a new kind of file doesn't compile until it has an icon
 * here.
 */
const ICONS: Readonly<Record<UploadedFile['kind'], IconName>> = {
  image: 'image-outline',
  excel: 'grid-outline',
  pdf: 'document-outline',
  other: 'document-outline',
};

/** Shows the waiting files, and asks what they are for or whose statement they are. */
export function UploadPanel({ files, suggested, awaitsName, left, disabled, onChoose, onCancel }: UploadPanelProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  // One answer drives the title, the chips and the hint, so the panel can't ask for a purpose in
  // one place and not in another.
  const isAsking = needsFilePurpose({ awaitsName, left });
  const { isWide } = useLayoutBreakpoint();
  // `selected` only marks the suggestion; the user must still press that chip to choose it. The
  // chip isn't told that the panel is disabled, so the press handler checks it: when `disabled` is
  // true, `||` stops before `onChoose`.
  const chipOf = (intent: UploadIntent) => (
    <HoverTip key={intent} tip={uploadIntentTexts[intent].tip}>
      <ChoiceChip
        label={uploadIntentTexts[intent].label}
        selected={intent === suggested}
        onPress={() => disabled || onChoose(intent)}
      />
    </HoverTip>
  );
  // On a narrow screen the suggested chip comes first, so that it is visible without scrolling.
  // The comparison gives 1 or -1 only when one of the two is the suggestion, and sorting is
  // stable, so A, B, C with C suggested becomes C, A, B. The list is copied first, because `sort`
  // changes an array in place and `uploadIntents` is shared. Without a suggestion the order stays
  // and the hint uses the example for slips.
  return (
    <View
      role="group"
      aria-label="Faili zimepakiwa"
      aria-disabled={disabled}
      style={[styles.panel, disabled && styles.faint]}
    >
      <View style={styles.head}>
        <Text style={styles.title}>
          {awaitsName && 'Faili inasubiri — andika ni ya nani'}
          {left && `Faili ina ${left.are.toLowerCase()} nyingine: ${left.parts.join(', ')}`}
          {isAsking && 'Faili zimepakiwa — chagua kitendo'}
        </Text>
        <Pressable
          role="button"
          aria-label="Cancel upload"
          hitSlop={8}
          disabled={disabled}
          onPress={onCancel}
          style={styles.close}
        >
          <Icon name="close" size={20} color={palette.muted} />
        </Pressable>
      </View>
      <SideScroll contentStyle={styles.files}>
        {files.map(({ name, kind }, index) => (
          // Two files may have the same name, but their order never changes.
          // biome-ignore lint/suspicious/noArrayIndexKey: see above
          <View key={index} style={styles.file}>
            <Icon name={ICONS[kind]} size={16} color={palette.muted} />
            <Text numberOfLines={1} style={styles.name}>
              {name}
            </Text>
          </View>
        ))}
      </SideScroll>
      {isAsking && (
        <>
          {isWide ? (
            <View style={[styles.chips, styles.wrapping]}>{uploadIntents.map(chipOf)}</View>
          ) : (
            // On a small phone, all chips at once would push the text field off the screen.
            <SideScroll contentStyle={styles.chips}>
              {[...uploadIntents].sort((a, b) => Number(b === suggested) - Number(a === suggested)).map(chipOf)}
            </SideScroll>
          )}
          <Text style={styles.hint}>Au andika amri — mfano "{uploadIntentTexts[suggested ?? 'slip'].hint}"</Text>
        </>
      )}
    </View>
  );
}

/**
 * The close button is 28 by 28, and its `hitSlop` of 8 on each side widens the touch area to 44 by
 * 44 where the platform supports it. The title and the file names may shrink, so a long text
 * doesn't push its neighbours out.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: {
      width: '100%',
      maxWidth: TEXT_MAX_WIDTH,
      alignSelf: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingTop: PREMIUM_SPACE.sm,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    faint: { opacity: 0.5 },
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    close: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center' },
    files: { gap: PREMIUM_SPACE.sm },
    chips: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    wrapping: { flexWrap: 'wrap' },
    file: {
      maxWidth: 180,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: PREMIUM_SPACE.xs,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    name: { flexShrink: 1, fontSize: PREMIUM_TYPE.caption, color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
  });
