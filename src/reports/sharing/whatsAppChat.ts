import { buildSetting } from '@/platform/buildConfig';

/** The address of a chat with somebody; without digits, the user picks who gets the text. */
export function whatsAppChat(digits: string, text = ''): string {
  const chat = `${buildSetting('whatsAppChatUrl')}/${digits}`;
  return text ? `${chat}?text=${encodeURIComponent(text)}` : chat;
}
