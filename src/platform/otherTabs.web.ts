const channel = typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel('back-office');

export function notifyOtherTabs(news: string): void {
  channel?.postMessage(news);
}

export function watchOtherTabs(listener: (news: unknown) => void): () => void {
  const hear = ({ data }: MessageEvent<unknown>) => listener(data);
  channel?.addEventListener('message', hear);
  return () => channel?.removeEventListener('message', hear);
}
