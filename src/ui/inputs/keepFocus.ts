import { deviceInfo } from '@/platform/deviceInfo';

const NONE = {};
const KEEPING = { onMouseDown: (event: { preventDefault(): void }) => event.preventDefault() };

/** For a button that works on the field in focus: in browsers, a click on it would take the focus away. */
export function keepFocusViewProps(): object {
  return deviceInfo().os === 'web' ? KEEPING : NONE;
}
