import { Text, type TextProps } from 'react-native';

/** Text on a card that is shared as a picture. It always has the size of its style, also on phones with large letters. */
export function PictureText(props: TextProps) {
  return <Text {...props} allowFontScaling={false} />;
}
