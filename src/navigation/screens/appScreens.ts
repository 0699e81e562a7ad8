import { type ComponentType, createContext } from 'react';

import type { ModuleId } from '@/core/navigation/moduleIds';

import type { RecordSearchHit } from '@/navigation/chrome/recordHits';
import type { DailyMoneyAction } from '@/navigation/modules/dailyMoneyActions';
import type {
  EmbeddedModuleActions,
  HrNotice,
  OpenModule,
  TruckDocumentFilter,
} from '@/navigation/workspace/moduleTab';
import type { LazyCode } from '@/ui/lazy/lazyCode';

import type { ResourceListScreenProps } from './resourceListProps';

interface EmbeddedScreen {
  /** Gives the screen's actions to the toolbar. Only the visible tab's screen gets this function. */
  readonly onEmbeddedModuleActions?: (actions: EmbeddedModuleActions | null) => void;
}

interface OpensModules {
  readonly onOpenModule: OpenModule;
}

type NoProps = Readonly<Record<never, never>>;

export interface HrScreenProps extends OpensModules {
  readonly notice: HrNotice | null;
  readonly initialQuery: string;
  /** Changes each time the module is opened. */
  readonly opening?: string;
}

interface ExceptionBoardProps {
  readonly token: string;
  readonly path: string;
  readonly title: string;
  /** Opens a module with the row's record. `recordId` may be empty. */
  readonly onOpen?: (moduleId: ModuleId, recordId: string) => void;
  readonly exportFormats?: readonly ('xlsx' | 'pdf')[];
}

interface PlannerScreenProps {
  readonly initialSection?: 'tasks' | 'inbox';
  readonly highlightQuery?: string;
  readonly onOpenModule?: (moduleId: ModuleId) => void;
}

export interface DailyMoneyWorkBarProps {
  /** Id of the action that is on screen. May be empty. */
  readonly active?: string;
  /** Called with the pressed action. The bar doesn't open anything itself. */
  onOpen(action: DailyMoneyAction): void;
  /** Only for mode "full": shows just the actions, as chips. */
  readonly compact?: boolean;
  /** "full" shows actions and counters, "shell" only the actions, "finance" only the counters. */
  readonly mode?: 'full' | 'shell' | 'finance';
  /** Whether the list below the bar includes test records. */
  readonly qaIncluded?: boolean;
}

/**
 * Properties of the screens that tabs and modules show, but that feature folders define. `src/root/appScreens.ts` says
 * where their code is.
 */
export interface AppScreenProps {
  // Tabs
  TruckOwnerCommandScreen: NoProps;
  TruckOwnerTrucksScreen: NoProps;
  TruckDocumentsModule: {
    /** For the page of one truck: the truck's id and registration. The page scrolls, not the list. */
    readonly initialTruckId?: string;
    readonly initialTruckLabel?: string;
    readonly embedInModuleChrome?: boolean;
    readonly initialTruckDocumentFilter?: TruckDocumentFilter;
    readonly initialOpenAction?: string;
    /** Searches for this registration when the module opens, and again whenever `opening` changes. */
    readonly initialQuery?: string;
    readonly opening?: string;
    /** False while the tab is open but another one is on screen. */
    readonly isModuleTabActive?: boolean;
  };
  DashboardScreen: NoProps;
  DriverDashboardScreen: NoProps;
  DriverMileageScreen: NoProps;
  DriverSafariScreen: NoProps;
  DriverMoreStackNavigator: NoProps;
  // Part of the driver's own pages
  DriverHrHome: NoProps;
  AssistantScreen: NoProps;
  TrucksStackNavigator: NoProps;
  ProfileStackNavigator: NoProps;
  // Parts of the module catalogue
  RoleWorkQueue: { readonly onOpen: OpenModule };
  GlobalRecordSearch: {
    readonly token: string;
    readonly allowedModuleIds?: ReadonlySet<ModuleId>;
    readonly onOpen: (hit: RecordSearchHit) => void;
  };
  // Part of the home screen and of HR
  DailyMoneyWorkBar: DailyMoneyWorkBarProps;
  // Part of a truck's page
  TruckSalaryCosts: { readonly token: string; readonly truckId: string };
  // Part of HR
  SelcomFundingSummary: { readonly token: string };
  // Tabs and modules
  TripsScreen: EmbeddedScreen & {
    readonly initialExpandTripId?: string;
    readonly onConsumedInitialExpandTripId?: () => void;
    readonly embedInModules?: boolean;
    /** Searches the list for this text when it opens, and again whenever `opening` changes. */
    readonly initialQuery?: string;
    readonly opening?: string;
  };
  TrackingScreen: EmbeddedScreen &
    Partial<OpensModules> & {
      readonly initialQuery?: string;
      /** Shows only this route, until the user returns to the full list. */
      readonly focusId?: string;
      readonly onClearFocus?: () => void;
    };
  PlannerScreen: PlannerScreenProps;
  // Modules
  ResourceListScreen: ResourceListScreenProps;
  HrScreen: HrScreenProps;
  /** Scrolls to the truck with the registration in `initialQuery`. */
  GpsOpsScreen: EmbeddedScreen & { readonly initialQuery?: string; readonly opening?: string };
  DocumentReviewScreen: NoProps;
  SelcomDisbursementScreen: NoProps;
  FleetMaintenanceScreen: EmbeddedScreen & {
    readonly truckId?: string;
    readonly focusId?: string;
    readonly opensBreakdowns?: boolean;
  };
  StaffExpensePanel: { readonly token: string; readonly currentRole: string | readonly string[] };
  RequestsApprovalsPanel: OpensModules & {
    readonly token: string;
    readonly focusId: string;
    readonly initialCategory: string;
    readonly initialWork: string;
    readonly opening: string;
  };
  RegistrationName360Screen: EmbeddedScreen;
  ReportsCenterScreen: { readonly initialReportId?: string; readonly showAllModules: boolean };
  OwnerOwnStatementScreen: NoProps;
  TruckAllocationBoardScreen: OpensModules & EmbeddedScreen;
  CargoJobsScreen: OpensModules & EmbeddedScreen;
  OwnerInvoicesScreen: EmbeddedScreen;
  RoutesNeedingInvoiceScreen: EmbeddedScreen;
  OperatingExpenseReportPanel: EmbeddedScreen & { readonly token: string };
  ReadOnlyExceptionBoard: EmbeddedScreen & ExceptionBoardProps;
  FinancialExportScreen: EmbeddedScreen & {
    readonly module: { readonly id: string; readonly title: string; readonly endpoint: string };
    readonly embedInModuleChrome: boolean;
  };
  PaymentPlansScreen: EmbeddedScreen & { readonly initialQuery: string; readonly embedInModuleChrome: boolean };
  LongDueOrdersScreen: NoProps;
  ExpenseSearchScreen: EmbeddedScreen & { readonly initialTruckId: string; readonly embedInModuleChrome: boolean };
}

export type AppScreenName = keyof AppScreenProps;

/** Loads a screen's code. Which code can depend on the screen's properties and on the user. */
type AppScreenSource<Props> =
  LazyCode<ComponentType<Props>> | ((props: Props, userKey: string) => LazyCode<ComponentType<Props>>);

/** Screens that aren't built yet have no entry. */
export type AppScreens = {
  readonly [Name in AppScreenName]?: AppScreenSource<AppScreenProps[Name]>;
};

export const AppScreensContext = createContext<AppScreens>({});

/** The name of a screen, with its properties. */
export type AppScreenChoice<Name extends AppScreenName = AppScreenName> = {
  readonly [Each in Name]: { readonly name: Each; readonly props: AppScreenProps[Each] };
}[Name];
