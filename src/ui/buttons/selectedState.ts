import { deviceInfo } from '@/platform/deviceInfo';

/** For a button that is one choice of several: browsers read out only that a button is pressed, phones that it is selected. */
export function selectedState(selected: boolean | undefined): object {
  return deviceInfo().os === 'web' ? { 'aria-pressed': selected } : { 'aria-selected': selected };
}
