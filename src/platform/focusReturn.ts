/** Phones move no page for the focus. */
export {};
