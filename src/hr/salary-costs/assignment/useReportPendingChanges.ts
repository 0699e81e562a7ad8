import { useEffect, useEffectEvent, useRef } from 'react';

/**
 * Calls `onPending` when the content changes. An empty editor doesn't report on opening, so the parent keeps its saved
 * choice.
 */
export function useReportPendingChanges<Pending>(
  pending: Pending | null,
  onPending: (pending: Pending | null) => void,
): void {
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
