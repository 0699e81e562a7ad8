import { type CSSProperties, useState } from 'react';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';

import type { TypedDateProps } from './TypedDate';

export type { TypedDateProps } from './TypedDate';

const FONT = '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif';

/** While the user types 2026, browsers report the years 0002, 0020 and 0202. */
const HALF_TYPED = /^0/;

const FRAME: CSSProperties = { position: 'relative', display: 'block' };
/** Hides the browser's own text, but not its calendar icon. */
const UNREAD = { WebkitTextFillColor: 'transparent' } satisfies CSSProperties;
const OWN_WORDS: CSSProperties = {
  position: 'absolute',
  left: PREMIUM_SPACE.md + 1,
  // Leaves room for the calendar icon.
  right: PREMIUM_SPACE.md + 28,
  top: 0,
  overflow: 'hidden',
  whiteSpace: 'nowrap',
  textOverflow: 'ellipsis',
  lineHeight: '48px',
  fontFamily: FONT,
  fontSize: 16,
  pointerEvents: 'none',
};

/**
 * The browser's own date or time field. Browsers format dates differently, so it shows our format until the user edits
 * it.
 */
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
    <span style={FRAME}>
      <input
        {...refusal}
        type={kind}
        aria-label={label ? `${label}. ${emptyLabel}` : emptyLabel}
        value={draft ?? value}
        // Without a maximum, browsers accept years with six digits.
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
          ...(refusal && { borderColor: palette.danger }),
          ...(isFocused && {
            borderColor: accentTextColour(palette),
            boxShadow: `0 0 0 1px ${accentTextColour(palette)}`,
          }),
          ...(disabled && { opacity: 0.6 }),
          ...(!isFocused && UNREAD),
        }}
      />
      {!isFocused && (
        <span aria-hidden style={{ ...OWN_WORDS, color: value ? palette.ink : palette.muted }}>
          {value || emptyLabel}
        </span>
      )}
    </span>
  );
}

function fieldStyle(palette: PremiumPalette): CSSProperties {
  return {
    boxSizing: 'border-box',
    width: '100%',
    minHeight: 48,
    padding: `0 ${PREMIUM_SPACE.md}px`,
    // Don't use `border` here, because React couldn't restore the colour after an error.
    borderWidth: 1,
    borderStyle: 'solid',
    borderColor: palette.line,
    borderRadius: PREMIUM_RADIUS.control,
    outline: 'none',
    backgroundColor: palette.card,
    color: palette.ink,
    colorScheme: palette.scheme,
    fontFamily: FONT,
    fontSize: 16,
  };
}
