import { getBuildSetting } from '@/platform/buildConfig';

/** The address of a WhatsApp chat. Without `digits`, the user chooses the recipient in WhatsApp. */
export function buildWhatsAppChatUrl(digits: string, text = ''): string {
  const chat = `${getBuildSetting('whatsAppChatUrl')}/${digits}`;
  return text ? `${chat}?text=${encodeURIComponent(text)}` : chat;
}
