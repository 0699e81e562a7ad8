import { normalizeAssistantText } from '@/records/matching/assistantText';
import { countSpokenWords, isShortGreeting, isSmallTalk } from './greetings';
import { createPhraseRegex } from './phrases';
import { stripVoiceControlPhrases } from './voiceWishes';

const THANKS = createPhraseRegex('asante, thank, thanks, thank you, nashukuru, shukrani');

export function isAssistantChitchat(text: string): boolean {
  const said = stripVoiceControlPhrases(text) || text;
  return isSmallTalk(said) || isShortGreeting(said) || (THANKS.test(said) && countSpokenWords(said) <= 6);
}

function greeting(hour: number): string {
  if (hour < 12) return 'Habari za asubuhi';
  return hour < 17 ? 'Habari za mchana' : 'Habari za jioni';
}

export function chitchatReplyMessage(text: string): string {
  if (THANKS.test(normalizeAssistantText(text))) {
    return [
      'Karibu sana! Niko hapa kila unapohitaji.',
      '',
      'Jaribu: "Nisaidie leo" · "Muhtasari wa mfumo" · "Kuna invoice ngapi hazijalipwa?"',
    ].join('\n');
  }
  return [
    `${greeting(new Date().getHours())}! Nzuri, niko tayari kukusaidia.`,
    '',
    'Unaweza kuuliza chochote kuhusu mfumo — mfano:',
    '• "Kuna invoice ngapi hazijalipwa?"',
    '• "Salio la SELCOM?" · "Nisaidie leo"',
    '',
    'Gusa vitendo vya haraka hapa chini, au andika swali lako.',
  ].join('\n');
}
