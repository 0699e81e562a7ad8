import { type CSSProperties, useState } from 'react';

import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';

import type { TypedDateProps } from './TypedDate';

export type { TypedDateProps } from './TypedDate';

/** A year that is still being typed reads as one of the first thousand. */
const HALF_TYPED = /^0/;

/** The browser's own field, with its calendar or clock. */
export function TypedDate({
  value,
  onChange,
  label,
  emptyLabel,
  disabled = false,
  refusal,
  kind = 'date',
}: TypedDateProps) {
  const { palette } = usePremiumTheme();
  const [draft, setDraft] = useState<string | null>(null);
  const [isFocused, setFocused] = useState(false);
  const take = (date: string) => {
    const isHalfTyped = kind === 'date' && HALF_TYPED.test(date);
    setDraft(isHalfTyped ? date : null);
    if (!isHalfTyped) onChange(date);
  };
  return (
    <input
      {...refusal}
      type={kind}
      aria-label={label ? `${label}. ${emptyLabel}` : emptyLabel}
      value={draft ?? value}
      // Without an end, a year would take six digits.
      max={kind === 'date' ? '9999-12-31' : undefined}
      disabled={disabled}
      onChange={(event) => take(event.currentTarget.value)}
      onFocus={() => setFocused(true)}
      onBlur={() => {
        setFocused(false);
        setDraft(null);
      }}
      style={{
        ...fieldStyle(palette),
        ...(isFocused && { borderColor: accentText(palette), boxShadow: `0 0 0 1px ${accentText(palette)}` }),
        ...(disabled && { opacity: 0.6 }),
      }}
    />
  );
}

function fieldStyle(palette: PremiumPalette): CSSProperties {
  return {
    boxSizing: 'border-box',
    width: '100%',
    minHeight: 48,
    padding: `0 ${PREMIUM_SPACE.md}px`,
    border: `1px solid ${palette.line}`,
    borderRadius: PREMIUM_RADIUS.control,
    outline: 'none',
    backgroundColor: palette.card,
    color: palette.ink,
    colorScheme: palette.scheme,
    fontFamily: '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif',
    fontSize: 16,
  };
}
