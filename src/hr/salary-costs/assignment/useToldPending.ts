import { useEffect, useEffectEvent, useRef } from 'react';

/** Tells an editor's host of every other content. An empty editor that has just opened doesn't drop what it holds. */
export function useToldPending<Pending>(pending: Pending | null, onPending: (pending: Pending | null) => void): void {
  const content = JSON.stringify(pending);
  const told = useRef('null');
  const tell = useEffectEvent(() => {
    if (content === told.current) return;
    told.current = content;
    onPending(pending);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another content is told
  useEffect(() => tell(), [content]);
}
