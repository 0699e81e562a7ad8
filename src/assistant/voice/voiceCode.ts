import { lazyCode } from '@/ui/lazy/lazyCode';

/** Listening, reading aloud and what is learned of them come after the chat itself. */
export const voiceCode = lazyCode(() => import('./assistantVoice'));
