const PHONE_MONEY = /\b(?:m-?pesa|(?:airtel|orange|mtn|mobile|tigo) ?money|(?:tigo|halo|t) ?-?pesa|mixx)\b/i;

/** The money on a telephone, as it calls itself above its lines. */
export const namesPhoneMoney = (texts: readonly string[]) => texts.some((text) => PHONE_MONEY.test(text));
