import { createListeners } from '../../src/platform/listeners';

let launch: string | null = null;
const listeners = createListeners<[address: string]>();

export function setLaunchLink(address: string | null): void {
  launch = address;
}

export const openLink = listeners.tell;

export async function loadLaunchLink(): Promise<string | null> {
  return launch;
}

export const watchOpenedLinks = listeners.add;

/** All addresses opened outside the app, oldest first. */
export const openedOutside: string[] = [];

let refusal: Error | null = null;

/** Makes opening an address fail with this error. Null makes it work again. */
export function refuseAddresses(error: Error | null): void {
  refusal = error;
}

export async function openExternalUrl(address: string): Promise<void> {
  if (refusal) throw refusal;
  openedOutside.push(address);
}

export async function openWebPage(address: string): Promise<boolean> {
  await openExternalUrl(address);
  return true;
}

export async function openAppSettings(): Promise<boolean> {
  return true;
}
