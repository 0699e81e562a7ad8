/*
 * Draws the top strip of the catalogue: a sentence of help, a button that switches the app
 * language, and a bell for notices. The notice count and the open state come from the caller, and
 * the bell only reports a press back through onToggleNotices. The language is read and changed
 * through useDriverLanguage instead.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_RADIUS, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { useCeoChromeActive } from '@/navigation/chrome/chromeActive';
import { NoticeBell } from '@/navigation/notifications/NoticeBell';

import { buildCatalogueStyles } from './catalogueStyles';

interface CatalogueHeaderProps {
  readonly unreadNotices: number;
  readonly noticesOpen: boolean;
  onToggleNotices(): void;
}

export function CatalogueHeader({ unreadNotices, noticesOpen, onToggleNotices }: CatalogueHeaderProps) {
  const shared = useStyles(buildCatalogueStyles);
  const styles = useStyles(buildStyles);
  const { lang, setLang, t } = useDriverLanguage();
  // The bell is left out in this frame, so the three notice props then have no visible effect.
  const inOfficeFrame = useCeoChromeActive();
  // Swahili leads to English, and whatever else is set leads to Swahili. The button names the
  // language a press switches to: with lang 'en' it reads "SW" and calls setLang('sw').
  const otherLang = lang === 'sw' ? 'en' : 'sw';
  const shownLang = otherLang.toUpperCase();
  return (
    <View style={shared.head}>
      <Text style={[shared.text, styles.text]}>
        {t(
          'Fungua kazi unazohitaji bila kutafuta ndani ya moduli.',
          'Open the work you need without hunting inside a module.',
        )}
      </Text>
      <ChromePressable aria-label={`Language ${shownLang}`} onPress={() => setLang(otherLang)} style={styles.language}>
        <Text style={styles.languageText}>{shownLang}</Text>
      </ChromePressable>
      {/* The office frame already has a bell in its header. */}
      {!inOfficeFrame && <NoticeBell unread={unreadNotices} open={noticesOpen} onToggle={onToggleNotices} />}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { flex: 1 },
    language: {
      width: 44,
      height: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: PREMIUM_RADIUS.control,
    },
    languageText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '800', color: palette.ink },
  });
