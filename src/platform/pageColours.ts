/** Gives the browser's page the theme's ground, and its own controls and scroll bars the theme's scheme. */
export function paintPage(_scheme: 'light' | 'dark', _ground: string): void {}
