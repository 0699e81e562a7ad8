import { buildSetting } from '@/platform/buildConfig';

/** The address of a WhatsApp chat. Without `digits`, the user chooses the recipient in WhatsApp. */
export function whatsAppChat(digits: string, text = ''): string {
  const chat = `${buildSetting('whatsAppChatUrl')}/${digits}`;
  return text ? `${chat}?text=${encodeURIComponent(text)}` : chat;
}
