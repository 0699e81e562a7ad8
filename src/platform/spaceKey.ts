/** Lets the space key do what a press does, where the toolkit leaves it to scroll the page. A phone has no need of it. */
export function pressedBySpace(_press: () => void): object {
  return {};
}
