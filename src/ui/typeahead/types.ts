import type { ReactNode } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';

/** An option of every picker in the app. */
export interface TypeaheadOption {
  readonly id: string | number;
  /** Searched, and written into the field when the option is chosen. */
  readonly label: string;
  /** The row's second line; searched too. */
  readonly subtitle?: string;
  /** The row's third line; not searched. */
  readonly detail?: string;
  /** False for an option that is shown but can't be chosen. */
  readonly selectable?: boolean;
  /** Comes after all others: it seldom fits here. */
  readonly comesLater?: boolean;
}

/** Options from the server. While there are none, the picker tells whether they are on their way or couldn't be read. */
export type LoadedOptions = Loaded<readonly TypeaheadOption[]>;

export interface TypeaheadProps {
  readonly value: string;
  readonly options: readonly TypeaheadOption[];
  /** Every keystroke, the label of a chosen option, and the empty text on clear. Drop the chosen id here. */
  onChangeText(text: string): void;
  /** Comes after `onChangeText` with the option's label. */
  onSelect(option: TypeaheadOption): void;
  /** Options that take long to gather can wait for this. */
  onFocus?(): void;
  /**
   * The option that the form holds, null for none: when the user leaves the field, text that isn't
   * its label gives way to it. Without this property the text itself is the value.
   */
  readonly chosen?: TypeaheadOption | null;
  /** The server has filtered and sorted `options` for the typed text: they are shown as they come. */
  readonly filtered?: boolean;
  /**
   * Whoever leaves a field with `chosen` leaves the option there that the typed text names. False while more options may
   * come, and in a filter; when absent, for a `filtered` list.
   */
  readonly takesNamed?: boolean;
  /** Null for a filter above a list: it is named by its placeholder alone. */
  readonly label?: string | null;
  readonly labelStyle?: StyleProp<TextStyle>;
  readonly inputStyle?: StyleProp<ViewStyle>;
  readonly containerStyle?: StyleProp<ViewStyle>;
  readonly placeholder?: string;
  /** A line under the field. */
  readonly hint?: string;
  /** What is wrong with the choice; stands below the field and is read out with it. */
  readonly error?: string | null;
  /** Rows shown at most; never fewer than 10. */
  readonly maxVisible?: number;
  /** Lists every option as soon as the field has the focus. */
  readonly showInitialOnFocus?: boolean;
  /** Places a modal list below the field even where there is more room above it. */
  readonly preferBelow?: boolean;
  readonly showLoadingWhenEmpty?: boolean;
  /** What the list says while `options` is empty. */
  readonly emptyOptionsHint?: string;
  /** For a field whose text may be new: a name that the list doesn't have is none to look for again. */
  readonly takesNew?: boolean;
  /** Follows the last row of the open list, and the field while the list is closed: a list covers what is below it. */
  readonly footer?: ReactNode;
  readonly allowClear?: boolean;
  onClear?(): void;
  onPressBlocked?(option: TypeaheadOption): void;
  readonly nativePresentation?: 'inline' | 'modal';
  /** Browsers always show the list under the field. */
  readonly webPresentation?: 'inline';
  /** Characters to type before the list opens. */
  readonly minQueryLength?: number;
  /** A selection leaves the text as typed. */
  readonly searchOnly?: boolean;
}

/** The settings of a picker inside a form, spread before its own properties. */
export const FORM_TYPEAHEAD_PROPS = {
  showInitialOnFocus: false,
  showLoadingWhenEmpty: false,
  maxVisible: 50,
  nativePresentation: 'inline',
} as const satisfies Partial<TypeaheadProps>;
