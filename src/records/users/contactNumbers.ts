import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type MergedList, mergeListWithLatest } from '@/core/json/mergeListWithLatest';
import { mergeWithLatest } from '@/core/json/mergeWithLatest';

/** One of the phone numbers of a person. The number for signing in is stored separately. */
export interface ContactNumberDraft {
  /** The server's id. A number that isn't saved yet has an id from this device. */
  readonly id: string;
  /** Without a plus sign. */
  readonly countryCode: string;
  readonly nationalNumber: string;
  readonly label: string;
  readonly isPrimaryCall: boolean;
  readonly usesWhatsApp: boolean;
  readonly isPreferredWhatsApp: boolean;
}

type Numbers = readonly ContactNumberDraft[];

export const MAX_CONTACT_NUMBERS = 12;

export const LISTED_COUNTRIES: readonly { readonly code: string; readonly label: string }[] = [
  { code: '255', label: 'Tanzania (+255)' },
  { code: '260', label: 'Zambia (+260)' },
  { code: '243', label: 'Congo DRC (+243)' },
];

export function isListedCountry(countryCode: string): boolean {
  return LISTED_COUNTRIES.some(({ code }) => code === countryCode);
}

export function isBlankNumber({ nationalNumber }: ContactNumberDraft): boolean {
  return nationalNumber.trim() === '';
}

export function draftsFromApi(rows: unknown): Numbers {
  return withPrimary(readRecords(rows).map(readNumber));
}

export function readContactNumbers(reply: unknown): Numbers {
  return draftsFromApi(isJsonRecord(reply) ? reply.contactNumbers : []);
}

function readNumber(row: JsonRecord): ContactNumberDraft {
  const text = (value: unknown, missing = '') => String(value ?? missing);
  return {
    id: text(row.id) || newLocalId(),
    countryCode: text(row.countryCode, '255'),
    nationalNumber: text(row.nationalNumber),
    label: text(row.label),
    isPrimaryCall: Boolean(row.isPrimaryCall),
    usesWhatsApp: Boolean(row.usesWhatsApp),
    isPreferredWhatsApp: Boolean(row.isPreferredWhatsApp),
  };
}

function newLocalId(): string {
  return `c-${Date.now()}-${Math.random().toString(36).slice(2, 8)}`;
}

export function buildContactNumbersBody(numbers: Numbers) {
  return { contactNumbers: numbers.map((number) => ({ ...number, label: number.label || null })) };
}

export function addContactNumber(numbers: Numbers): Numbers {
  const added = {
    id: newLocalId(),
    countryCode: '255',
    nationalNumber: '',
    label: '',
    isPrimaryCall: numbers.length === 0,
    usesWhatsApp: false,
    isPreferredWhatsApp: false,
  };
  return [...numbers, added];
}

export function removeContactNumber(numbers: Numbers, id: string): Numbers {
  return withPrimary(numbers.filter((number) => number.id !== id));
}

export function updateContactNumber(numbers: Numbers, id: string, change: Partial<ContactNumberDraft>): Numbers {
  return numbers.map((number) => (number.id === id ? { ...number, ...change } : number));
}

export function markPrimaryCallNumber(numbers: Numbers, id: string): Numbers {
  return numbers.map((number) => ({ ...number, isPrimaryCall: number.id === id }));
}

export function markPreferredWhatsAppNumber(numbers: Numbers, id: string): Numbers {
  return numbers.map((number) => {
    const isPreferred = number.id === id;
    return { ...number, isPreferredWhatsApp: isPreferred, usesWhatsApp: isPreferred || number.usesWhatsApp };
  });
}

/** If no number is marked as the one to call first, the first one is. */
function withPrimary(numbers: Numbers): Numbers {
  const [first] = numbers;
  return !first || numbers.some(({ isPrimaryCall }) => isPrimaryCall)
    ? numbers
    : markPrimaryCallNumber(numbers, first.id);
}

/** Puts the user's changes into a person's latest numbers. */
export function mergeContactNumbersWithLatest(opened: Numbers, typed: Numbers, latest: Numbers): MergedList<Numbers> {
  const [before, now] = [partsOf(opened), partsOf(latest)];
  const own = partsOf(typed);
  // The first number of an empty list is marked as first by the app, not by the user.
  const firstOfUser = opened.length > 0 ? own.firstToCall : now.firstToCall;
  const { fields, clashes } = mergeWithLatest(before, { ...own, firstToCall: firstOfUser }, now, {
    // The server may give all numbers new ids with each save, so they are told apart by their digits.
    lists: {
      numbers: (...versions) =>
        mergeListWithLatest(...versions, { key: digitsOf, value: ({ id, ...number }) => number }),
    },
  });
  const { numbers, firstToCall, firstOnWhatsApp } = fields;
  const list = numbers.map((number) => ({
    ...number,
    isPrimaryCall: digitsOf(number) === firstToCall,
    isPreferredWhatsApp: digitsOf(number) === firstOnWhatsApp,
  }));
  return { list: withPrimary(list), hasClash: clashes.length > 0 };
}

/** Which number comes first is separate from the numbers, because only one of them can. */
function partsOf(numbers: Numbers) {
  const [firstToCall, firstOnWhatsApp] = [
    numbers.find(({ isPrimaryCall }) => isPrimaryCall),
    numbers.find(({ isPreferredWhatsApp }) => isPreferredWhatsApp),
  ].map((number) => number && digitsOf(number));
  const others: Numbers = numbers.map((number) => ({ ...number, isPrimaryCall: false, isPreferredWhatsApp: false }));
  return { numbers: others, firstToCall, firstOnWhatsApp };
}

function digitsOf({ countryCode, nationalNumber }: ContactNumberDraft): string {
  return `${countryCode} ${nationalNumber}`.replace(/\D/g, '');
}

/** Such as "+255 712000001, +260 955000002". */
export function formatContactNumbers(numbers: Numbers): string {
  return numbers.map(({ countryCode, nationalNumber }) => `+${countryCode} ${nationalNumber}`).join(', ');
}
