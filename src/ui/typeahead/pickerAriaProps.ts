import { getDeviceInfo } from '@/platform/deviceInfo';

/**
 * In browsers, a picker is a combobox for screen readers. The focus stays in the text field while the arrow keys move
 * through the options. On phones, a picker is a text field followed by buttons.
 */
export function comboboxAriaProps(listId: string, rowCount: number, markedAt: number): object {
  if (getDeviceInfo().os !== 'web') return {};
  return {
    role: 'combobox',
    'aria-autocomplete': 'list',
    'aria-expanded': rowCount > 0,
    'aria-controls': rowCount > 0 ? listId : undefined,
    'aria-activedescendant': markedAt >= 0 ? optionId(listId, markedAt) : undefined,
  };
}

export function listboxAriaProps(listId: string, label: string | undefined): object {
  return getDeviceInfo().os === 'web' ? { id: listId, role: 'listbox', 'aria-label': label } : {};
}

export function optionAriaProps(listId: string, at: number, marked: boolean): object {
  if (getDeviceInfo().os !== 'web') return { role: 'button' };
  return { id: optionId(listId, at), role: 'option', 'aria-selected': marked, tabIndex: -1 };
}

function optionId(listId: string, at: number): string {
  return `${listId}-${at}`;
}
