import { type ComponentType, createContext } from 'react';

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
  /** Only the shown tab's screen gets it, and lends the toolbar its actions. */
  readonly onEmbeddedModuleActions?: (actions: EmbeddedModuleActions | null) => void;
}

interface OpensModules {
  readonly onOpenModule: OpenModule;
}

type NoProps = Readonly<Record<never, never>>;

export interface HrScreenProps extends OpensModules {
  readonly notice: HrNotice | null;
  readonly initialQuery: string;
  /** Another one for each time that the module was asked for. */
  readonly opening?: string;
}

interface ExceptionBoardProps {
  readonly token: string;
  readonly path: string;
  readonly title: string;
  /** At the row's record, where it is one of that module. */
  readonly onOpen?: (moduleId: string, recordId: string) => void;
  readonly exportFormats?: readonly ('xlsx' | 'pdf')[];
}

interface PlannerScreenProps {
  readonly initialSection?: 'tasks' | 'inbox';
  readonly highlightQuery?: string;
  readonly onOpenModule?: (moduleId: string) => void;
}

export interface DailyMoneyWorkBarProps {
  /** The id of the action that the host shows; may be empty. */
  readonly active?: string;
  /** The bar itself goes nowhere: the host opens what was pressed. */
  onOpen(action: DailyMoneyAction): void;
  /** In the full mode: only the actions, as chips. */
  readonly compact?: boolean;
  /** "shell" has the actions without the counters, "finance" the counters without the actions. */
  readonly mode?: 'full' | 'shell' | 'finance';
  /** The host's own list holds test records too. */
  readonly qaIncluded?: boolean;
}

/**
 * The screens that tabs and modules show but that stand on the floors above, with what each is
 * given. `src/root/appScreens.ts` says where each one is loaded from.
 */
export interface AppScreenProps {
  // Tabs
  TruckOwnerCommandScreen: NoProps;
  TruckOwnerTrucksScreen: NoProps;
  TruckDocumentsModule: {
    /** On the page of one truck: that truck, and its plate. The page scrolls. */
    readonly initialTruckId?: string;
    readonly initialTruckLabel?: string;
    readonly embedInModuleChrome?: boolean;
    readonly initialTruckDocumentFilter?: TruckDocumentFilter;
    readonly initialOpenAction?: string;
    /** The plate of a record that led here; each further `opening` counts anew. */
    readonly initialQuery?: string;
    readonly opening?: string;
    /** See `ModuleTab`. */
    readonly newVisit?: string;
    /** False in a tab that is open but not on view. */
    readonly isModuleTabActive?: boolean;
  };
  DashboardScreen: NoProps;
  DriverDashboardScreen: NoProps;
  DriverMileageScreen: NoProps;
  DriverSafariScreen: NoProps;
  DriverMoreStackNavigator: NoProps;
  // Part of a driver's own pages
  DriverHrHome: NoProps;
  AssistantScreen: NoProps;
  TrucksStackNavigator: NoProps;
  ProfileStackNavigator: NoProps;
  // Parts of the module catalogue
  RoleWorkQueue: { readonly onOpen: OpenModule };
  GlobalRecordSearch: {
    readonly token: string;
    readonly allowedModuleIds?: ReadonlySet<string>;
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
    /** What the list is searched for when it opens, anew with each `opening`. */
    readonly initialQuery?: string;
    readonly opening?: string;
  };
  TrackingScreen: EmbeddedScreen &
    Partial<OpensModules> & {
      readonly initialQuery?: string;
      /** A route to show alone, until the user wants all of them again. */
      readonly focusId?: string;
      readonly onClearFocus?: () => void;
    };
  PlannerScreen: PlannerScreenProps;
  // Modules
  ResourceListScreen: ResourceListScreenProps;
  HrScreen: HrScreenProps;
  /** Brings the truck with this plate into view. */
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

/** Where a screen is loaded from: what it needs may depend on what it is given, and on whose session it is. */
type AppScreenSource<Props> =
  LazyCode<ComponentType<Props>> | ((props: Props, userKey: string) => LazyCode<ComponentType<Props>>);

/** A screen that is not built yet has no entry. */
export type AppScreens = {
  readonly [Name in AppScreenName]?: AppScreenSource<AppScreenProps[Name]>;
};

export const AppScreensContext = createContext<AppScreens>({});

/** One of the screens, with what it is given. */
export type AppScreenChoice<Name extends AppScreenName = AppScreenName> = {
  readonly [Each in Name]: { readonly name: Each; readonly props: AppScreenProps[Each] };
}[Name];
