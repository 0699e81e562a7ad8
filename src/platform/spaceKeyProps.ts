/**
 * Properties that let the space key press a view. In browsers, it would otherwise scroll the page. Phones don't need
 * this.
 */
export function spaceKeyProps(_press: () => void): object {
  return {};
}
