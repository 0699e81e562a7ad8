import { Text } from 'react-native';

import { textRecognition } from '@/platform/textRecognition';

/** For programs that have drawn a picture and want to know what the browser's reader sees in it. */
async function readPicture(address: string) {
  return textRecognition.recognise({ uri: '', file: await (await fetch(address)).blob() });
}

Object.assign(globalThis, { readPicture });

export default function PictureReaderPage() {
  return <Text>Pictures are read here.</Text>;
}
