/** All copied texts, oldest first. */
export const copiedTexts: string[] = [];

export async function copyToClipboard(text: string): Promise<boolean> {
  copiedTexts.push(text);
  return true;
}
