import { getBuildSetting } from '@/platform/buildConfig';
import { showChoiceDialog } from '@/platform/dialogs';
import { openExternalUrl } from '@/platform/links';
import { shareText } from '@/platform/textShare';
import { buildRequestLink } from '@/records/requests/requestSummary';
import { tanzaniaWhatsAppDigits } from '@/records/users/callablePhone';

import { buildWhatsAppChatUrl } from './buildWhatsAppChatUrl';

export interface ShareableRequest {
  readonly reference: string;
  readonly requesterName: string;
  readonly typeLabel: string;
  readonly description?: string;
  readonly amount?: number | null;
  readonly currency?: string;
  readonly link?: string;
}

const ONLY_A_NOTICE =
  'This is a notification only. Approve or reject inside HARBO after login. Opening this link does not approve or pay.';
const AMOUNT = new Intl.NumberFormat('en-US');

/** The chat message for the person who has to decide about a request. */
export function requestShareText(request: ShareableRequest): string {
  const { reference, requesterName, typeLabel, description = '', amount, currency = 'TZS', link = '' } = request;
  const hasAmount = typeof amount === 'number' && Number.isFinite(amount);
  return [
    `HARBO request ${reference}`,
    `From: ${requesterName}`,
    `Type: ${typeLabel}`,
    description,
    hasAmount ? `Amount: ${AMOUNT.format(amount)} ${currency}` : '',
    ONLY_A_NOTICE,
    link,
  ]
    .filter(Boolean)
    .join('\n');
}

/** Link that opens the request among the approvals of the web app. */
export function ceoRequestLink(kind: string, id: string): string {
  return buildRequestLink(getBuildSetting('webOrigin'), kind, id);
}

export interface RequestShareMessage {
  readonly recipientPhone: string;
  readonly recipientName: string;
  readonly text: string;
  readonly imageFailed?: boolean;
}

export async function shareRequestViaWhatsApp(
  share: RequestShareMessage,
): Promise<'cancelled' | 'whatsapp' | 'share-sheet'> {
  const { recipientPhone, recipientName, text, imageFailed = false } = share;
  const message = imageFailed
    ? 'The message and link will be sent. Attach any image yourself; HARBO did not send the picture.'
    : `Review the message, then send only to ${recipientName}.`;
  const isWanted = await showChoiceDialog('Share via WhatsApp', message, [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: 'Open WhatsApp', value: true },
  ]);
  if (!isWanted) return 'cancelled';
  try {
    await openExternalUrl(buildWhatsAppChatUrl(tanzaniaWhatsAppDigits(recipientPhone) ?? '', text));
    return 'whatsapp';
  } catch {
    await shareText('Share via WhatsApp', text);
    return 'share-sheet';
  }
}
