import { getDeviceInfo } from '@/platform/deviceInfo';

const NONE = {};
const KEEPING = { onMouseDown: (event: { preventDefault(): void }) => event.preventDefault() };

/** For a button that changes the focused field. In browsers, a click would otherwise take the focus from the field. */
export function keepFocusViewProps(): object {
  return getDeviceInfo().os === 'web' ? KEEPING : NONE;
}
