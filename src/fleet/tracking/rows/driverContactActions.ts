import type { JsonRecord } from '@/core/json/jsonRecord';
import { type DialogChoice, showAlert, showChoiceDialog } from '@/platform/dialogs';
import { openExternalUrl } from '@/platform/links';
import { callableTanzanianPhone, tanzaniaWhatsAppDigits } from '@/records/users/callablePhone';
import { buildWhatsAppChatUrl } from '@/reports/sharing/buildWhatsAppChatUrl';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { driverContactLabel, readDriverContacts, type SavedDriverContact } from '../records/driverContacts';

const CALL = 'Call Driver';
const WHATSAPP = 'WhatsApp Driver';
const MOST_CHOICES = 3;

/** Asks first, so that nobody calls a driver by mistake. */
export async function confirmAndCallAssignedDriver(row: JsonRecord): Promise<void> {
  const { name, contacts, primary } = readDriverContacts(row);
  if (contacts.length === 0 && !primary) {
    await showAlert(
      CALL,
      `No phone number is saved for ${name} on this route/trip. Update the assigned driver’s contact numbers — do not dial a customer or an old driver.`,
    );
    return;
  }
  if (contacts.length > 1) {
    const number = await chooseContact(CALL, `${name}\nChoose a number`, contacts, (contact) =>
      contact.isPrimaryCall ? '(primary)' : '',
    );
    if (number === null) return;
    const phone = callableTanzanianPhone(number);
    if (phone.error !== undefined) await showAlert(CALL, phone.error);
    else await open(CALL, `tel:${phone.tel}`, phone.display);
    return;
  }
  const phone = callableTanzanianPhone(contacts[0]?.number || primary);
  if (phone.error !== undefined) await showAlert(CALL, `${phone.error} (saved for ${name})`);
  else if (await confirmAction(CALL, `${name}\n${phone.display}`, { confirmText: 'Open dialer' })) {
    await open(CALL, `tel:${phone.tel}`, phone.display);
  }
}

export async function confirmAndWhatsAppAssignedDriver(row: JsonRecord): Promise<void> {
  const { name, contacts, preferredWhatsApp, whatsAppRefusal } = readDriverContacts(row);
  const chats = contacts.filter(({ usesWhatsApp }) => usesWhatsApp);
  const single = preferredWhatsApp || chats[0]?.number;
  if (!single) {
    await showAlert(WHATSAPP, whatsAppRefusal || `No WhatsApp number is marked for ${name}.`);
    return;
  }
  if (chats.length > 1) {
    const number = await chooseContact(WHATSAPP, `${name}\nChoose a WhatsApp number`, chats, (contact) =>
      contact.isPreferredWhatsApp ? '(preferred)' : '',
    );
    if (number !== null) await openChat(name, number);
    return;
  }
  if (await confirmAction(WHATSAPP, `${name}\n${single}`, { confirmText: 'Open WhatsApp' })) {
    await openChat(name, single);
  }
}

async function openChat(name: string, number: string): Promise<void> {
  const digits = tanzaniaWhatsAppDigits(number) ?? number.replace(/\D/g, '');
  if (digits) await open(WHATSAPP, buildWhatsAppChatUrl(digits), number);
  else await showAlert(WHATSAPP, `Saved number for ${name} is not a valid WhatsApp number: ${number}`);
}

/** Returns the chosen number, or null if the user cancels. */
function chooseContact(
  title: string,
  question: string,
  contacts: readonly SavedDriverContact[],
  markOf: (contact: SavedDriverContact) => string,
): Promise<string | null> {
  const choices = contacts.slice(0, MOST_CHOICES).map((contact): DialogChoice<string | null> => {
    return { label: driverContactLabel(contact, markOf(contact)), value: contact.number };
  });
  return showChoiceDialog(title, question, [...choices, { label: 'Cancel', value: null, tone: 'cancel' }]);
}

async function open(title: string, address: string, number: string): Promise<void> {
  try {
    await openExternalUrl(address);
  } catch {
    await showAlert(title, `Couldn't find an app for this on your device. The number is ${number}.`);
  }
}
