import { lazyCode } from '@/ui/lazy/lazyCode';

/** The code for listening and reading aloud. It is loaded after the chat. */
export const voiceCode = lazyCode(() => import('./assistantVoice'));
