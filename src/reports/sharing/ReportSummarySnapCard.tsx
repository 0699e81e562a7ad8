import { Image, StyleSheet, View } from 'react-native';

import { HARBO_LOGO } from './companyLogo';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from './companyName';
import { PictureText } from './PictureText';
import type { ReportPictureRow } from './pictureLines';

interface ReportSummarySnapCardProps {
  readonly title: string;
  readonly rows: readonly ReportPictureRow[];
  onAssetsReady(): void;
}

/** A report as a picture for chats. */
export function ReportSummarySnapCard({ title, rows, onAssetsReady }: ReportSummarySnapCardProps) {
  return (
    <View style={styles.card}>
      <Image source={HARBO_LOGO} resizeMode="contain" onLoad={onAssetsReady} style={styles.logo} />
      <PictureText style={styles.company}>{HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</PictureText>
      <PictureText numberOfLines={3} style={styles.title}>
        {title}
      </PictureText>
      {rows
        .filter(({ label, value }) => label.trim() || value.trim())
        .map(({ label, value }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines of a picture never change their order
          <View key={index} style={styles.row}>
            <PictureText style={styles.label}>{label}</PictureText>
            <PictureText style={styles.value}>{value}</PictureText>
          </View>
        ))}
    </View>
  );
}

const INK = '#0F172A';
const MUTED = '#64748B';
const LINE = '#E2E8F0';

const styles = StyleSheet.create({
  card: { width: 560, padding: 24, borderWidth: 1, borderColor: LINE, borderRadius: 16, backgroundColor: '#FFFFFF' },
  logo: { width: 160, height: 48, alignSelf: 'center' },
  company: { marginTop: 8, fontSize: 11, fontWeight: '800', letterSpacing: 1.2, textAlign: 'center', color: INK },
  title: { marginTop: 12, marginBottom: 12, fontSize: 20, fontWeight: '800', textAlign: 'center', color: INK },
  row: {
    flexDirection: 'row',
    gap: 16,
    paddingVertical: 9,
    borderTopWidth: 1,
    borderTopColor: LINE,
  },
  // Lets long words break, such as a bank reference. Otherwise they would push the text beside them out of the picture.
  label: { flex: 1, minWidth: 0, fontSize: 14, color: MUTED },
  value: { flex: 1.2, minWidth: 0, fontSize: 14, fontWeight: '600', textAlign: 'right', color: INK },
});
