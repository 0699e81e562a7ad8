import { UIManager } from 'react-native';

/**
 * When a window closes, the toolkit gives the focus back to what had it. The page stays where it is meanwhile: of a
 * head that sticks to the screen, the browser would scroll to where it stands in the page.
 */
Object.assign(UIManager, { focus: (element: HTMLElement) => element.focus({ preventScroll: true }) });
