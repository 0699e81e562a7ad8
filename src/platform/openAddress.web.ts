import * as Linking from 'expo-linking';

export async function openAddress(address: string): Promise<void> {
  if (/^https?:\/\//i.test(address)) window.open(address, '_blank', 'noopener');
  else await Linking.openURL(address);
}
