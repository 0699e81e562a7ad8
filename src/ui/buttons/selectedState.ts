import { deviceInfo } from '@/platform/deviceInfo';

/** For a button that is one choice of several: browsers read out only that a button is pressed, phones that it is selected. */
export function selectedState(selected: boolean | undefined): object {
  return deviceInfo().os === 'web' ? { 'aria-pressed': selected } : { 'aria-selected': selected };
}

/** For a way to the page that is on view: browsers call it the current one, phones the selected one. */
export function currentPlace(isCurrent: boolean): object {
  if (deviceInfo().os !== 'web') return { 'aria-selected': isCurrent };
  return isCurrent ? { 'aria-current': 'page' } : {};
}
