import { fieldText } from '@/core/json/jsonRecord';

export type CallablePhone =
  | {
      /** Such as "0712345678". */
      readonly display: string;
      /** Such as "+255712345678". */
      readonly tel: string;
      readonly error?: undefined;
    }
  | { readonly error: string };

const NATIONAL = /^(?:255|0)?(\d{9})$/;

/** How to dial a saved mobile number in Tanzania, or why it can't be dialled. */
export function callableTanzanianPhone(saved: unknown): CallablePhone {
  const text = fieldText(saved);
  if (text === '') return { error: 'No mobile number is saved.' };
  if (/[a-z]/i.test(text)) return { error: 'This mobile number is not valid, so it cannot be dialed.' };
  const national = NATIONAL.exec(text.replace(/\D/g, ''))?.[1];
  if (!national) {
    return { error: 'This mobile number is not a valid Tanzanian number, so it cannot be dialed.' };
  }
  return { display: `0${national}`, tel: `+255${national}` };
}

/** A phone number for WhatsApp links. Null if it isn't a number. */
export function tanzaniaWhatsAppDigits(phone: unknown): string | null {
  const digits = fieldText(phone).replace(/\D/g, '');
  const national = /^0?(\d{9})$/.exec(digits)?.[1];
  if (national) return `255${national}`;
  return /^\d{9,15}$/.test(digits) ? digits : null;
}
