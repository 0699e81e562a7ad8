export const STILL_SIGNED_IN_HINT = 'You are still signed in. Nothing was paid.';
