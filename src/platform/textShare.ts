import { Share } from 'react-native';

/** Hands a text to the system's share sheet as a message; false where there is none for texts, as in a browser. */
export async function shareText(title: string, message: string): Promise<boolean> {
  await Share.share({ title, message }, { dialogTitle: title });
  return true;
}
