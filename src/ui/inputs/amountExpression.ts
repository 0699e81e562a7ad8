import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';

export type AmountFormat = 'whole' | 'decimal';

const NUMBER = /-?[\d.]+/y;

/** The value of an expression such as "1,000+250×(2-1)". Null if it is wrong or incomplete. */
export function evaluateAmountExpression(expression: string | null | undefined): number | null {
  const text = (expression ?? '').replace(/[,\s]/g, '').replaceAll('×', '*').replaceAll('÷', '/');
  let at = 0;

  const take = (symbols: string): string => {
    const symbol = text.charAt(at);
    if (symbol === '' || !symbols.includes(symbol)) return '';
    at += 1;
    return symbol;
  };
  // A part that can't be read becomes NaN, and so does everything calculated with it.
  const sum = (): number => {
    let value = product();
    for (let sign = take('+-'); sign; sign = take('+-')) value += sign === '+' ? product() : -product();
    return value;
  };
  const product = (): number => {
    let value = factor();
    for (let sign = take('*/'); sign; sign = take('*/')) {
      const by = factor();
      value = sign === '*' ? value * by : by === 0 ? Number.NaN : value / by;
    }
    return value;
  };
  const factor = (): number => {
    if (take('(')) {
      const value = sum();
      return take(')') ? value : Number.NaN;
    }
    NUMBER.lastIndex = at;
    const digits = NUMBER.exec(text)?.[0] ?? 'none';
    at += digits.length;
    return Number(digits);
  };

  const value = sum();
  return at === text.length && Number.isFinite(value) ? value : null;
}

export function formatCalculatorResultWhole(value: number): string {
  return plainDigits(Math.round(value), 0);
}

export function formatCalculatorResultDecimal(value: number, maxDecimals = 2): string {
  const scale = 10 ** maxDecimals;
  return plainDigits(Math.round(value * scale) / scale, maxDecimals);
}

/** Always plain digits, because "1e+21" would end up in the field as 121. Amounts are never negative. */
function plainDigits(value: number, maximumFractionDigits: number): string {
  return Math.max(0, value).toLocaleString('en-US', { useGrouping: false, maximumFractionDigits });
}

function resultText(value: number, format: AmountFormat, maxDecimals: number): string {
  return format === 'decimal' ? formatCalculatorResultDecimal(value, maxDecimals) : formatCalculatorResultWhole(value);
}

/** The result formatted for the field, or null if the expression is wrong or incomplete. */
export function formatExpressionResult(expression: string, format: AmountFormat, maxDecimals: number): string | null {
  const value = evaluateAmountExpression(expression);
  if (value === null) return null;
  const result = resultText(value, format, maxDecimals);
  return format === 'decimal' ? formatDecimalAmountTyping(result, maxDecimals) : formatWholeAmountTyping(result);
}

export function formatPreview(expression: string, format: AmountFormat, maxDecimals: number): string {
  return formatExpressionResult(expression, format, maxDecimals) ?? '—';
}

export interface CalculatorDisplay {
  readonly expression: string;
  /** The number came from the field or from "=". The next digit starts a new one. */
  readonly isAmount: boolean;
}

export function pressCalculatorKey(
  shown: CalculatorDisplay,
  key: string,
  format: AmountFormat,
  maxDecimals: number,
): CalculatorDisplay {
  if (key === '=') {
    const value = evaluateAmountExpression(shown.expression);
    return value === null ? shown : { expression: resultText(value, format, maxDecimals), isAmount: true };
  }
  if (key === '.' && format === 'whole') return shown;
  const beginsAnew = shown.isAmount && /[\d.(]/.test(key);
  return { expression: withKey(beginsAnew ? '' : shown.expression, key), isAmount: false };
}

function withKey(expression: string, key: string): string {
  switch (key) {
    case 'C':
      return '';
    case '⌫':
      return expression.slice(0, -1);
    case '.': {
      const lastNumber = expression.split(/[-+×÷(]/).at(-1) ?? '';
      return lastNumber.includes('.') ? expression : `${expression}.`;
    }
    default:
      return expression + key;
  }
}
