/** The first column stays at the left edge while the others move below it. */
export const frozenColumnStyle: object = { position: 'sticky', left: 0, zIndex: 2, minWidth: 132 };
