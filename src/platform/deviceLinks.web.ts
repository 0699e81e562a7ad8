export async function loadLaunchLink(): Promise<string | null> {
  return location.href;
}

/** Browsers load the page again for each link. */
export function watchOpenedLinks(): () => void {
  return () => {};
}

export async function launchUrl(address: string): Promise<void> {
  if (/^https?:\/\//i.test(address)) window.open(address, '_blank', 'noopener');
  else location.assign(address);
}

export async function openAppSettings(): Promise<boolean> {
  return false;
}
