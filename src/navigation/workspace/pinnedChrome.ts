export interface ModuleFocus {
  /** A truck owner has the own statement open. */
  readonly ownerStatementFocus: boolean;
  readonly postingFocus?: boolean;
}

/** The owner's statement takes the whole screen; an open posting does not. */
export function shouldHidePinnedModuleChrome({ ownerStatementFocus }: ModuleFocus): boolean {
  return ownerStatementFocus;
}
