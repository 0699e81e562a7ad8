import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { amountValue } from '@/core/money/amounts';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';

import { formatStoredAmount } from '../rowAmounts';
import { readTruckOwnerDisplay } from './truckOwner';

export function readTrailerOwnerDisplay(trailer: JsonRecord): string {
  return fieldText(trailer.owner_name) || readTruckOwnerDisplay(trailer);
}

export function readTrailerRegistrationNameLabel(trailer: JsonRecord): string {
  const name = fieldText(trailer.registration_name);
  return name && !looksLikeUuid(name) ? name : fieldText(trailer.registration_company);
}

export function readTrailerValueDisplay(trailer: JsonRecord): string {
  return formatStoredAmount(trailer.trailer_value);
}

export function trailerValueInputFromItem(trailer: JsonRecord): string {
  const text = fieldText(trailer.trailer_value);
  const value = amountValue(text);
  return text && Number.isFinite(value) ? formatDecimalAmountTyping(String(value)) : text;
}
