import { launchUrl } from './deviceLinks';

export { loadLaunchLink, openAppSettings, watchOpenedLinks } from './deviceLinks';

/**
 * Opens an address in the right app: browser, phone, mail or maps. Fails if there is none. Browsers open pages in a new
 * tab, so that nothing typed here is lost.
 */
export async function openExternalUrl(address: string): Promise<void> {
  await launchUrl(address);
}

/**
 * Opens a web page whose address comes from a record. False for other addresses, which could start an app or run code.
 */
export async function openWebPage(address: string): Promise<boolean> {
  if (!/^https?:\/\//i.test(address)) return false;
  await openExternalUrl(address);
  return true;
}
