import { currentDialog } from '@/platform/dialogs';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { buildWhatsAppChatUrl } from './buildWhatsAppChatUrl';
import { ceoRequestLink, requestShareText, shareRequestViaWhatsApp } from './requestShare';

beforeEach(() => setBuildConfig({ settings: { webOrigin: 'https://app.test', whatsAppChatUrl: 'https://chat.test' } }));

it('tells about a request, and leads to it without deciding anything', () => {
  const link = ceoRequestLink('staff expense', 'a/1');
  expect(link).toBe('https://app.test/?open=requests-approvals&kind=staff%20expense&id=a%2F1');
  const request = { reference: 'R-7', requesterName: 'Asha', typeLabel: 'Fuel', amount: 1250000, link };
  expect(requestShareText(request).split('\n')).toEqual([
    'HARBO request R-7',
    'From: Asha',
    'Type: Fuel',
    'Amount: 1,250,000 TZS',
    expect.stringMatching(/^This is a notification only/),
    link,
  ]);
  expect(buildWhatsAppChatUrl('255712345678', 'a & b')).toBe('https://chat.test/255712345678?text=a%20%26%20b');
});

it('sends nothing that the user has not agreed to', async () => {
  const sharing = shareRequestViaWhatsApp({ recipientPhone: '0712345678', recipientName: 'Zuberi', text: 'Hello' });
  const dialog = currentDialog();
  expect(dialog?.message).toBe('Review the message, then send only to Zuberi.');
  const [cancel] = dialog?.choices ?? [];
  if (cancel) dialog?.answer(cancel);
  expect(await sharing).toBe('cancelled');
});
