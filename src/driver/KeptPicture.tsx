import { useEffect, useState } from 'react';
import { Image, type ImageStyle, type StyleProp } from 'react-native';

import { pictureStore } from '@/platform/pictureStore';

interface KeptPictureProps {
  /** Where the picture is saved, as `pictureStore` returns it. */
  readonly picture: string;
  readonly label: string;
  readonly style: StyleProp<ImageStyle>;
}

export function KeptPicture({ picture, label, style }: KeptPictureProps) {
  const [location, setLocation] = useState<string | null>(null);
  useEffect(() => {
    let isOver = false;
    const show = (found: string | null) => {
      if (!isOver) setLocation(found);
    };
    pictureStore.find(picture).then(show, () => show(null));
    return () => {
      isOver = true;
    };
  }, [picture]);
  return (
    <Image
      accessible
      accessibilityLabel={label}
      source={location ? { uri: location } : undefined}
      resizeMode="cover"
      style={style}
    />
  );
}
