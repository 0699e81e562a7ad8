import { useRef, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { HARBO_LOGO } from '@/reports/sharing/companyLogo';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import { PictureText } from '@/reports/sharing/PictureText';
import { snapCardStyles } from './snapCardStyles';
import type { VoucherPage } from './voucherPage';

interface VoucherSnapCardProps {
  readonly page: VoucherPage;
  /** Delays the capture until the photo of the payment proof has loaded. */
  readonly waitsForPicture?: boolean;
  /** Called once, even if a picture fails to load. The card is then captured without it. */
  onAssetsReady(): void;
}

type Asset = 'logo' | 'picture';

/** A voucher as a picture for chats. */
export function VoucherSnapCard({ page, waitsForPicture = false, onAssetsReady }: VoucherSnapCardProps) {
  const { documentType, title, amountLabel, amount, lines, pictureUri } = page;
  const awaited = useRef(new Set<Asset>(waitsForPicture && pictureUri ? ['logo', 'picture'] : ['logo']));
  const [isPictureLost, losePicture] = useState(false);
  const settle = (asset: Asset) => {
    if (awaited.current.delete(asset) && awaited.current.size === 0) onAssetsReady();
  };
  return (
    <View style={snapCardStyles.card}>
      <View style={snapCardStyles.brand}>
        <Image
          source={HARBO_LOGO}
          resizeMode="contain"
          onLoadEnd={() => settle('logo')}
          onError={() => settle('logo')}
          style={snapCardStyles.logo}
        />
        <PictureText style={snapCardStyles.company}>{HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</PictureText>
      </View>
      <PictureText style={snapCardStyles.smallCapitals}>{documentType}</PictureText>
      <PictureText numberOfLines={4} style={snapCardStyles.title}>
        {title}
      </PictureText>
      <PictureText style={snapCardStyles.smallCapitals}>{amountLabel}</PictureText>
      <PictureText style={styles.amount}>{amount}</PictureText>
      {lines.map(({ label, value }) => (
        <View key={label} style={snapCardStyles.row}>
          <PictureText style={snapCardStyles.label}>{label}</PictureText>
          <PictureText style={snapCardStyles.value}>{value}</PictureText>
        </View>
      ))}
      {pictureUri && !isPictureLost && (
        <Image
          source={{ uri: pictureUri }}
          resizeMode="contain"
          // Android would still be fading the photo in while the card is captured.
          fadeDuration={0}
          onLoadEnd={() => settle('picture')}
          onError={() => {
            losePicture(true);
            settle('picture');
          }}
          style={styles.picture}
        />
      )}
      <PictureText style={snapCardStyles.footer}>{HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</PictureText>
    </View>
  );
}

const styles = StyleSheet.create({
  amount: { marginTop: 2, marginBottom: 16, fontSize: 28, fontWeight: '800', textAlign: 'center', color: '#0F172A' },
  picture: { width: 300, height: 180, alignSelf: 'center', marginTop: 8, marginBottom: 8 },
});
