export const NOTHING_LOST = 'You are still signed in. Nothing was paid.';
