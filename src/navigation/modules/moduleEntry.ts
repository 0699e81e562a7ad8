import type { AppScreenChoice } from '@/navigation/screens/appScreens';
import type { HrNotice, ModuleTab, OpenModule, ReportModuleActions } from '@/navigation/workspace/moduleTab';
import type { IconName } from '@/ui/icons/Icon';

/** A part of the app that opens as a tab of its own. */
export interface ModuleEntry {
  readonly id: string;
  readonly title: string;
  /** The server's list; the generic list screen chooses what it offers by it. */
  readonly endpoint: string;
  /** The fields that a row of the generic list shows first and second: a name and a status when not given. */
  readonly primaryKey?: string;
  readonly secondaryKey?: string;
  /** Nothing can be created here. */
  readonly listOnly?: true;
  readonly icon: IconName;
  /** Its place among the modules of all groups. Those without one come last. */
  readonly place?: number;
  /** What it is for, in one line. */
  readonly blurb?: { readonly sw: string; readonly en: string };
  /** Words that users look for and that the title doesn't hold. */
  readonly searchWords?: readonly string[];
  /** What it shows in place of the generic list of its records. */
  readonly screen?: (input: ModuleScreenInput) => AppScreenChoice;
}

/** The modules that the catalogue shows on one card, in their order there. */
export interface ModuleGroup {
  readonly id: string;
  readonly titleSw: string;
  readonly titleEn: string;
  readonly subtitleSw: string;
  readonly subtitleEn: string;
  readonly modules: readonly ModuleEntry[];
}

/** What a screen can know of the tab that it stands in. */
export interface ModuleScreenInput {
  readonly tab: ModuleTab;
  readonly module: ModuleEntry;
  /** False for hidden tabs and while the catalogue shows. */
  readonly isActive: boolean;
  readonly showAllModules: boolean;
  readonly token: string;
  readonly roles: readonly string[];
  readonly hrNotice: HrNotice | null;
  readonly onEmbeddedModuleActions?: ReportModuleActions;
  readonly onClearFocus: () => void;
  /** Opens another module in the place of this one. */
  readonly onOpenModule: OpenModule;
  readonly onOpenTruck: (truckId: string, truck: Readonly<Record<string, unknown>>) => void;
}
