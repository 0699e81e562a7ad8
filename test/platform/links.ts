let launch: string | null = null;
const listeners = new Set<(address: string) => void>();

export function setLaunchLink(address: string | null): void {
  launch = address;
}

export function openLink(address: string): void {
  for (const listener of [...listeners]) listener(address);
}

export async function launchLink(): Promise<string | null> {
  return launch;
}

export function onLink(listener: (address: string) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
