import * as Linking from 'expo-linking';

export async function openAddress(address: string): Promise<void> {
  await Linking.openURL(address);
}
