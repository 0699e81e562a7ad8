import { printAsync } from 'expo-print';

/** Opens the system's dialog for printing a document. */
export async function openPrintDialog(html: string): Promise<void> {
  await printAsync({ html });
}
