import type { ReactNode } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';

export interface TypeaheadOption {
  readonly id: string | number;
  /** Searched, and shown in the field once the option is chosen. */
  readonly label: string;
  /** The second line of the row. It is searched, too. */
  readonly subtitle?: string;
  /** The third line of the row. It isn't searched. */
  readonly detail?: string;
  /** False for an option that is shown but can't be chosen. */
  readonly selectable?: boolean;
  /** Listed after all other options, because it is rarely the right one here. */
  readonly comesLater?: boolean;
}

/** Options from the server. Until they arrive, the picker says that they are loading, or why loading failed. */
export type LoadedOptions = Loaded<readonly TypeaheadOption[]>;

export interface TypeaheadProps {
  readonly value: string;
  readonly options: readonly TypeaheadOption[];
  /**
   * Called for every keystroke, with the label of a chosen option, and with "" when the user clears the field. Reset
   * the chosen id here.
   */
  onChangeText(text: string): void;
  /** Called after `onChangeText` has received the option's label. */
  onSelect(option: TypeaheadOption): void;
  /** If preparing the options takes long, start it here. */
  onFocus?(): void;
  /**
   * The option that the form has, or null. When the user leaves the field, its label replaces any other text. Without
   * this property, every typed text is valid.
   */
  readonly chosen?: TypeaheadOption | null;
  /** The server has already filtered and sorted `options` for the typed text. The list shows them as they are. */
  readonly filtered?: boolean;
  /** Number of all matches, if `options` has only the first ones. */
  readonly total?: number;
  /**
   * When the user leaves the field, a typed name chooses the option with this name. Set it to false in filters, and
   * while more options may arrive. The default is true, except for `filtered` lists.
   */
  readonly takesNamed?: boolean;
  /** Null for a filter above a list. It has only a placeholder and no caption. */
  readonly label?: string | null;
  readonly labelStyle?: StyleProp<TextStyle>;
  readonly inputStyle?: StyleProp<ViewStyle>;
  readonly containerStyle?: StyleProp<ViewStyle>;
  readonly placeholder?: string;
  /** A line of help below the field. */
  readonly hint?: string;
  /** What is wrong with the choice. Shown below the field and read out with it. */
  readonly error?: string | null;
  /** Maximum number of rows. Less than 10 counts as 10. */
  readonly maxVisible?: number;
  /** Shows all options as soon as the field gets the focus. */
  readonly showInitialOnFocus?: boolean;
  /** Puts a modal list below the field, even if there is more room above it. */
  readonly preferBelow?: boolean;
  readonly showLoadingWhenEmpty?: boolean;
  /** What the list says if `options` is empty. */
  readonly emptyOptionsHint?: string;
  /** The user may enter a new name. If the list doesn't have it, the picker doesn't ask for another one. */
  readonly takesNew?: boolean;
  /** Shown below the last row of the open list, or below the field while the list is closed. */
  readonly footer?: ReactNode;
  readonly allowClear?: boolean;
  onClear?(): void;
  onPressBlocked?(option: TypeaheadOption): void;
  readonly nativePresentation?: 'inline' | 'modal';
  /** In browsers, the list is always below the field. */
  readonly webPresentation?: 'inline';
  /** Number of characters to type before the list opens. */
  readonly minQueryLength?: number;
  /** Choosing an option doesn't change the typed text. */
  readonly searchOnly?: boolean;
}

/** Default properties for a picker in a form. Spread them before the picker's own properties. */
export const FORM_TYPEAHEAD_PROPS = {
  showInitialOnFocus: false,
  showLoadingWhenEmpty: false,
  maxVisible: 50,
  nativePresentation: 'inline',
} as const satisfies Partial<TypeaheadProps>;
