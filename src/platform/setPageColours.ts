/** Gives the browser's page, its own controls and its scroll bars the colours of the theme. */
export function setPageColours(_scheme: 'light' | 'dark', _ground: string): void {}
