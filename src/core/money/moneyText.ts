const THOUSANDS = /\B(?=(\d{3})+$)/g;

export function groupThousands(digits: string): string {
  return digits.replace(THOUSANDS, ',');
}

/** Formats 1250000.4 as "1,250,000", whatever the device's settings. */
export function formatWhole(value: number): string {
  return groupThousands(String(Math.round(value)));
}

/** For example "TZS 1,250,000". */
export function formatMoneyWhole(value: number, currency = 'TZS'): string {
  return `${currency} ${formatWhole(value)}`;
}

/** Whole shillings, or "—" for an amount that is missing or can't be read. Such an amount never looks like 0. */
export function formatShillingsOrDash(amount: number | null | undefined): string {
  return Number.isFinite(amount ?? Number.NaN) ? formatMoneyWhole(Number(amount)) : '—';
}

/** Shows cents only if there are any: 1250.4 becomes "1,250.40", and 1250 becomes "1,250". */
export function formatWithCents(value: number): string {
  const [whole = '', cents] = value.toFixed(2).split('.');
  return cents === '00' ? groupThousands(whole) : `${groupThousands(whole)}.${cents}`;
}

const deviceFormats = new Map<string, Intl.NumberFormat>();

/** For example "USD 250.75" or "TZS 500,000". */
export function formatMoneyWithCents(value: number, currency = 'TZS'): string {
  return `${currency} ${formatWithCents(value)}`;
}

/** Formats a number by the device's settings, with at least `minDecimals` and at most `maxDecimals` decimals. */
export function formatDeviceNumber(value: number, minDecimals = 0, maxDecimals = minDecimals): string {
  const key = `${minDecimals}-${maxDecimals}`;
  let format = deviceFormats.get(key);
  if (!format) {
    format = new Intl.NumberFormat(undefined, {
      minimumFractionDigits: minDecimals,
      maximumFractionDigits: maxDecimals,
    });
    deviceFormats.set(key, format);
  }
  // A number that is rounded to 0 gets no minus sign.
  return format.format(Math.abs(value) < 0.5 / 10 ** maxDecimals ? 0 : value);
}

/** For lists, with the decimals that the amount has: "TZS 1,250.5". */
export function formatMoney(value: number, currency = 'TZS'): string {
  return `${currency} ${formatDeviceNumber(value, 0, 3)}`;
}

/** For documents, always with two decimals: "TZS 1,250.50". */
export function formatMoneyTwoDecimals(value: number, currency = 'TZS'): string {
  return `${currency} ${formatDeviceNumber(value, 2)}`;
}

export function formatTzsTwoDecimals(value: number): string {
  return formatMoneyTwoDecimals(value);
}
