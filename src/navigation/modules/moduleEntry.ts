import type { ModuleId } from '@/core/navigation/moduleIds';
import type { AppScreenChoice } from '@/navigation/screens/appScreens';
import type { HrNotice, ModuleActionsListener, ModuleTab, OpenModule } from '@/navigation/workspace/moduleTab';
import type { IconName } from '@/ui/icons/Icon';

/** A module is a part of the app with its own tab, such as "Invoices". */
export interface ModuleEntry {
  readonly id: ModuleId;
  readonly title: string;
  /** Path on the server. The generic list also chooses its features by this path. */
  readonly endpoint: string;
  /** The fields that the generic list shows as a row's title and subtitle. By default a name and a status. */
  readonly primaryKey?: string;
  readonly secondaryKey?: string;
  /** Users can't create records in this module. */
  readonly listOnly?: true;
  readonly icon: IconName;
  /** One line that says what the module is for. */
  readonly blurb?: { readonly sw: string; readonly en: string };
  /** More words by which users can find the module. */
  readonly searchWords?: readonly string[];
  /** The module's own screen. Without it, the generic list shows the records. */
  readonly screen?: (input: ModuleScreenInput) => AppScreenChoice;
}

/** A card of the module catalogue, with its modules in order. */
export interface ModuleGroup {
  readonly id: string;
  readonly titleSw: string;
  readonly titleEn: string;
  readonly subtitleSw: string;
  readonly subtitleEn: string;
  readonly modules: readonly ModuleEntry[];
}

/** What a module's screen can use from the tab around it. */
export interface ModuleScreenInput {
  readonly tab: ModuleTab;
  readonly module: ModuleEntry;
  /** False while another tab or the catalogue is on screen. */
  readonly isActive: boolean;
  readonly showAllModules: boolean;
  readonly token: string;
  readonly roles: readonly string[];
  readonly hrNotice: HrNotice | null;
  readonly onEmbeddedModuleActions?: ModuleActionsListener;
  readonly onClearFocus: () => void;
  /** Opens another module in this tab, instead of the current one. */
  readonly onOpenModule: OpenModule;
  readonly onOpenTruck: (truckId: string, truck: Readonly<Record<string, unknown>>) => void;
}
