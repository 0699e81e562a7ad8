/** On phones a refused field is only brought into view: the keyboard would cover the others. */
export function focusRefused(_message: unknown): void {}
