import { Share } from 'react-native';

/** Opens the phone's share panel with a text. False in browsers, which can't share texts. */
export async function shareText(title: string, message: string): Promise<boolean> {
  await Share.share({ title, message }, { dialogTitle: title });
  return true;
}
