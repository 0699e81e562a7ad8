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

/** Whether a saved mobile number can be dialled in Tanzania, and how; else the sentence that says why not. */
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

/** A number as click-to-chat addresses take it; null for what is no number. */
export function tanzaniaWhatsAppDigits(phone: unknown): string | null {
  const digits = fieldText(phone).replace(/\D/g, '');
  const national = /^0?(\d{9})$/.exec(digits)?.[1];
  if (national) return `255${national}`;
  return /^\d{9,15}$/.test(digits) ? digits : null;
}
