import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import { getAppRelease } from '@/core/release/appRelease';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { getBuildSetting } from '@/platform/buildConfig';

export function LoginHelp() {
  const styles = useStyles(buildStyles);
  const [open, setOpen] = useState(false);
  return (
    <View>
      <Pressable role="button" aria-expanded={open} onPress={() => setOpen(!open)} style={styles.link}>
        <Text style={styles.linkText}>Msaada / Help</Text>
      </Pressable>
      {open && (
        <View style={styles.box}>
          <Text selectable style={styles.text}>
            {isOwnerHarboApp()
              ? 'Nenosiri limesahaulika? Uliza msimamizi wa meli. / Forgot password? Ask your fleet administrator.'
              : `Msaada: ${getBuildSetting('companyMailbox')}`}
          </Text>
          <Text role="heading" style={styles.heading}>
            Kuhusu / About
          </Text>
          <Text selectable style={styles.text}>
            {getAppRelease().label}
          </Text>
        </View>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    link: {
      minHeight: 44,
      marginVertical: -PREMIUM_SPACE.sm,
      justifyContent: 'center',
      alignSelf: 'center',
      paddingHorizontal: PREMIUM_SPACE.lg,
      borderRadius: PREMIUM_RADIUS.control,
    },
    linkText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentTextColour(palette) },
    box: {
      marginTop: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.md,
      gap: PREMIUM_SPACE.xs,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    heading: { marginTop: PREMIUM_SPACE.sm, fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
  });
