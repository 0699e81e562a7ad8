const THOUSANDS = /\B(?=(\d{3})+$)/g;

/** The digits of a whole number, grouped in threes. */
export function groupThousands(digits: string): string {
  return digits.replace(THOUSANDS, ',');
}

/** 1250000.4 as "1,250,000", the same on every device. */
export function formatWhole(value: number): string {
  return groupThousands(String(Math.round(value)));
}

/** Such as "TZS 1,250,000". */
export function formatMoneyWhole(value: number, currency = 'TZS'): string {
  return `${currency} ${formatWhole(value)}`;
}

/** An amount of a document with its cents, where it has any: 1250.4 as "1,250.40", and 1250 as "1,250". */
export function formatWithCents(value: number): string {
  const [whole = '', cents] = value.toFixed(2).split('.');
  return cents === '00' ? groupThousands(whole) : `${groupThousands(whole)}.${cents}`;
}

const deviceFormats = new Map<string, Intl.NumberFormat>();

/** Money of any account: "USD 250.75", "TZS 500,000". */
export function formatMoneyWithCents(value: number, currency = 'TZS'): string {
  return `${currency} ${formatWithCents(value)}`;
}

/** A number as the device's owner is used to reading it: whole, with `least` decimals, or with up to `most`. */
export function formatDeviceNumber(value: number, least = 0, most = least): string {
  const key = `${least}-${most}`;
  let format = deviceFormats.get(key);
  if (!format) {
    format = new Intl.NumberFormat(undefined, { minimumFractionDigits: least, maximumFractionDigits: most });
    deviceFormats.set(key, format);
  }
  // What rounds to nothing has no sign either.
  return format.format(Math.abs(value) < 0.5 / 10 ** most ? 0 : value);
}

/** An amount as lists show it, with the decimals that it has: "TZS 1,250.5". */
export function formatMoney(value: number, currency = 'TZS'): string {
  return `${currency} ${formatDeviceNumber(value, 0, 3)}`;
}

/** An amount as documents state it, to the cent: "TZS 1,250.50". */
export function formatMoneyTwoDecimals(value: number, currency = 'TZS'): string {
  return `${currency} ${formatDeviceNumber(value, 2)}`;
}

export function formatTzsTwoDecimals(value: number): string {
  return formatMoneyTwoDecimals(value);
}
