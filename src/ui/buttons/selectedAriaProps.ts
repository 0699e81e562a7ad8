import { getDeviceInfo } from '@/platform/deviceInfo';

/** For a button that is one of several choices. Browsers announce it as pressed, phones as selected. */
export function selectedAriaProps(selected: boolean | undefined): object {
  return getDeviceInfo().os === 'web' ? { 'aria-pressed': selected } : { 'aria-selected': selected };
}

/** For a link to the page that is on screen. Browsers announce it as the current page, phones as selected. */
export function currentPageAriaProps(isCurrent: boolean): object {
  if (getDeviceInfo().os !== 'web') return { 'aria-selected': isCurrent };
  return isCurrent ? { 'aria-current': 'page' } : {};
}
