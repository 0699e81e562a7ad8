/** Other apps can't share files with a browser page. */
export function useSharedFileOpener(): void {}
