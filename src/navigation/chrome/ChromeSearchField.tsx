import { type Ref, useState } from 'react';
import { StyleSheet, TextInput, type TextInputInstance, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';
import { keepFocusViewProps } from '@/ui/inputs/keepFocus';
import { comboboxAriaProps } from '@/ui/typeahead/pickerAriaProps';

import { ChromePressable } from './ChromePressable';
import { chromeFocusRing, chromeInk, chromeMuted } from './chromeColours';
import type { ChromeSearch } from './useChromeSearch';

export const CHROME_SEARCH_LABEL = 'Search modules, actions, trucks, trips or invoices';

interface ChromeSearchFieldProps {
  readonly search: ChromeSearch;
  onSubmit(): void;
  onFocus?(): void;
  onBlur?(): void;
  readonly ref?: Ref<TextInputInstance>;
}

export function ChromeSearchField({ search, onSubmit, onFocus, onBlur, ref }: ChromeSearchFieldProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const [focused, setFocused] = useState(false);
  return (
    <View style={[styles.box, focused && styles.focused]}>
      <Icon name="search" size={18} color={chromeMuted(palette)} />
      <TextInput
        {...comboboxAriaProps(search.listId, search.open ? search.rowCount : 0, search.markedAt)}
        ref={ref}
        accessibilityLabel={CHROME_SEARCH_LABEL}
        placeholder={`${CHROME_SEARCH_LABEL}.`}
        placeholderTextColor={chromeMuted(palette)}
        value={search.text}
        onChangeText={search.type}
        onKeyPress={search.pressKey}
        onSubmitEditing={onSubmit}
        blurOnSubmit={false}
        returnKeyType="search"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="off"
        onFocus={() => {
          setFocused(true);
          onFocus?.();
        }}
        onBlur={() => {
          setFocused(false);
          onBlur?.();
        }}
        style={styles.input}
      />
      {search.text.trim() !== '' && (
        <ChromePressable
          {...keepFocusViewProps()}
          aria-label="Clear search"
          onPress={() => search.type('')}
          style={styles.clear}
        >
          <Icon name="close-circle" size={18} color={chromeMuted(palette)} />
        </ChromePressable>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      height: 44,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingLeft: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: 22,
      backgroundColor: palette.canvas,
    },
    focused: { borderColor: chromeFocusRing(palette), boxShadow: `0 0 0 1px ${chromeFocusRing(palette)}` },
    input: {
      flex: 1,
      minWidth: 0,
      height: '100%',
      paddingVertical: 0,
      paddingRight: PREMIUM_SPACE.md,
      // Phone browsers zoom in on fields with a smaller font.
      fontSize: 16,
      color: chromeInk(palette),
      // No outline, because the box around the field shows the focus.
      outlineWidth: 0,
      outlineStyle: 'solid',
    },
    clear: { width: 44, height: 42, alignItems: 'center', justifyContent: 'center', borderRadius: 21 },
  });
