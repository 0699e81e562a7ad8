/** In browsers, the first column stays at the left edge while the table scrolls sideways. */
export const frozenColumnStyle: object = { position: 'sticky', left: 0, zIndex: 2, minWidth: 132 };
