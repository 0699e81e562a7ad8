/** The result of the last press, shown where the user pressed. A view model's `showInlineMessage` provides it. */
export interface ShownMessage {
  readonly text: string;
  readonly isError: boolean;
  /** Neither success nor failure: the user should check something. */
  readonly isWarning?: boolean;
}

export const NO_MESSAGE: ShownMessage = { text: '', isError: false };
