/** Other apps can't share files with a browser page. */
export function useSharedFiles(): void {}
