import { lazyCode } from '@/ui/lazy/lazyCode';

/** The code that answers messages. It is loaded while the user writes the first one. */
export const turnCode = lazyCode(() => import('./runAssistantTurn'));
