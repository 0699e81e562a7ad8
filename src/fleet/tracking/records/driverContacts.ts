/*
 * Reads from a route's row whom to call and whom to write to on WhatsApp. Both readers look into
 * the tracking summary first and then at the row itself. `readDriverContacts` builds on
 * `assignedTrackingDriverContact`, whose phone number is the last resort for calls. Fields that
 * belong to the customer are never read.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readPhoneNumbers } from '@/records/users/readPhoneNumbers';

export interface SavedDriverContact {
  readonly number: string;
  readonly label: string;
  readonly isPrimaryCall: boolean;
  readonly usesWhatsApp: boolean;
  readonly isPreferredWhatsApp: boolean;
}

/** The phone numbers of a route's driver, never anybody else's. */
export interface DriverContacts {
  readonly name: string;
  readonly contacts: readonly SavedDriverContact[];
  readonly primary: string;
  readonly preferredWhatsApp: string;
  /** Why the driver can't be reached on WhatsApp; empty if that works. */
  readonly whatsAppRefusal: string;
}

export interface AssignedDriver {
  readonly name: string;
  readonly phoneRaw: string;
}

const LONGEST_BUTTON = 40;

export function assignedTrackingDriverContact(row: JsonRecord): AssignedDriver {
  const summary = summaryOf(row);
  // `??` moves on only at null or undefined, so the row's own fields count only if the summary has
  // no phone field at all.
  const phone = summary?.driver_phone ?? row.driver_phone ?? row.driver_phone_number;
  return {
    name: fieldText(summary?.driver_name ?? row.driver_name) || 'Assigned driver',
    phoneRaw: readPhoneNumbers(phone)[0] ?? '',
  };
}

export function readDriverContacts(row: JsonRecord): DriverContacts {
  const { name, phoneRaw } = assignedTrackingDriverContact(row);
  const saved = summaryOf(row)?.driver_contacts ?? row.driver_contacts;
  // Without saved contacts, an empty record lets the lookups below run and find nothing.
  const record = isJsonRecord(saved) ? saved : {};
  const contacts = readRecords(record.contacts).map(readContact);
  const numberAt = (place: string) => fieldText(nestedRecord(record, place)?.e164);
  const numberOf = (fits: (contact: SavedDriverContact) => boolean) => contacts.find(fits)?.number ?? '';
  // The number that the server names wins, then a contact marked as preferred, then the first one
  // that uses WhatsApp. The preferred mark alone isn't enough: the contact must also use WhatsApp.
  const preferredWhatsApp =
    numberAt('preferredWhatsApp') ||
    numberOf((contact) => contact.isPreferredWhatsApp && contact.usesWhatsApp) ||
    numberOf(({ usesWhatsApp }) => usesWhatsApp);
  // Calls fall back to the driver's plain phone number, but WhatsApp doesn't, since nothing says
  // that this number uses it. A refusal from the server is passed on even if a number was found.
  return {
    name,
    contacts,
    primary: numberAt('primaryCall') || numberOf(({ isPrimaryCall }) => isPrimaryCall) || phoneRaw,
    preferredWhatsApp,
    whatsAppRefusal:
      fieldText(record.whatsappUnavailableReason) ||
      (preferredWhatsApp ? '' : 'No WhatsApp number is marked for this driver.'),
  };
}

/** For example "Home 0712 345 678 (primary)". Cut off if it's too long for a button. */
export function driverContactLabel({ label, number }: SavedDriverContact, mark: string): string {
  return joinFilled([label, number, mark], ' ').slice(0, LONGEST_BUTTON);
}

/**
 * A mark counts only if it's exactly `true`; 1 or "true" leaves it off.
 */
function readContact(contact: JsonRecord): SavedDriverContact {
  return {
    number: fieldText(contact.e164),
    label: fieldText(contact.label),
    isPrimaryCall: contact.isPrimaryCall === true,
    usesWhatsApp: contact.usesWhatsApp === true,
    isPreferredWhatsApp: contact.isPreferredWhatsApp === true,
  };
}

/**
 * The summary in camel case wins if a row has both.
 */
function summaryOf(row: JsonRecord): JsonRecord | null {
  return nestedRecord(row, 'trackingSummary') ?? nestedRecord(row, 'tracking_summary');
}
