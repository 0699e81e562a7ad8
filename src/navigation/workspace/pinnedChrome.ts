export interface ModuleFocus {
  /** A truck owner has opened their own statement. */
  readonly ownerStatementFocus: boolean;
  readonly postingFocus?: boolean;
}

/** Hides the toolbar and tabs above a truck owner's statement, but not above a form. */
export function shouldHidePinnedModuleChrome({ ownerStatementFocus }: ModuleFocus): boolean {
  return ownerStatementFocus;
}
