/*
 * Draws the banner with the child's name beside a square button for the profile picture. The
 * button shows the picture if there is one and a camera icon if not, and pressing it calls
 * onChoosePhoto in both cases.
 */
import { Image, Pressable, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';

interface SchoolHeaderProps {
  readonly name: string;
  readonly photo: string | null;
  onChoosePhoto(): void;
}

/**
 * An empty photo counts as none, like null. The image is hidden from screen readers because the
 * button around it already has a label.
 */
export function SchoolHeader({ name, photo, onChoosePhoto }: SchoolHeaderProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.header}>
      <View style={styles.words}>
        <Text style={styles.overline}>My school diary</Text>
        <Text role="heading" numberOfLines={2} style={styles.title}>
          {name}
        </Text>
        <Text style={styles.line}>Profile, timetable, notes, and diary book</Text>
      </View>
      <Pressable
        role="button"
        aria-label="Choose profile picture"
        onPress={onChoosePhoto}
        style={({ pressed }) => [styles.avatar, pressed && styles.pressed]}
      >
        {photo ? (
          <Image source={{ uri: photo }} aria-hidden style={styles.photo} />
        ) : (
          <Icon name="camera" size={30} color="#FFFFFF" />
        )}
      </Pressable>
    </View>
  );
}

/**
 * The text colours are fixed and light, so accent and navy must stay dark in both colour schemes,
 * as they are in SCHOOL_PALETTES. The avatar needs overflow 'hidden', or the square picture would
 * cover its rounded corners.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.lg,
      padding: PREMIUM_SPACE.lg,
      borderRadius: 24,
      backgroundColor: palette.accent,
    },
    words: { flex: 1, gap: 2 },
    overline: { fontSize: 12, fontWeight: '700', letterSpacing: 1, textTransform: 'uppercase', color: '#F3E8FF' },
    title: { fontSize: 24, lineHeight: 30, fontWeight: '800', color: '#FFFFFF' },
    line: { fontSize: 14, lineHeight: 20, color: '#F3E8FF' },
    avatar: {
      width: 76,
      height: 76,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderWidth: 3,
      borderColor: '#FFFFFF',
      borderRadius: 24,
      backgroundColor: palette.navy,
    },
    pressed: { opacity: 0.88 },
    photo: { width: '100%', height: '100%' },
  });
