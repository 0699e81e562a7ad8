import { lazyCode } from '@/ui/lazy/lazyCode';

/** What understands and answers messages comes while the first one is written. */
export const turnCode = lazyCode(() => import('./runAssistantTurn'));
