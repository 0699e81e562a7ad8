import { printAsync } from 'expo-print';

export async function openPrintDialog(html: string): Promise<void> {
  await printAsync({ html });
}
