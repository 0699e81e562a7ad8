import type { ModuleId } from '@/core/navigation/moduleIds';
import type { AppWorkspace } from '@/navigation/roles/workspaces';
import type { InvoiceFilter, TruckDocumentFilter } from '@/navigation/workspace/moduleTab';

/** A card of the home screen that opens a module for the role's daily work. */
export interface RoleNavShortcut {
  readonly id: string;
  readonly moduleId: ModuleId;
  readonly titleSw: string;
  readonly titleEn: string;
  readonly detailSw: string;
  readonly detailEn: string;
  readonly invoiceFilter?: InvoiceFilter;
  readonly truckDocumentFilter?: TruckDocumentFilter;
  readonly query?: string;
}

const APPROVALS: RoleNavShortcut = {
  id: 'approvals',
  moduleId: 'requests-approvals',
  titleSw: 'Maombi yanayosubiri',
  titleEn: 'Pending approvals',
  detailSw: 'Fungua orodha ya maombi unayoweza kuamua.',
  detailEn: 'Open the inbox of requests you may decide.',
};

/** These approvers find their requests in the module "staff-expenses". */
const STAFF_APPROVALS: readonly RoleNavShortcut[] = [{ ...APPROVALS, moduleId: 'staff-expenses' }];

const PEOPLE: readonly RoleNavShortcut[] = [
  {
    id: 'people',
    moduleId: 'hr',
    titleSw: 'Wafanyakazi na payroll',
    titleEn: 'Employees and payroll',
    detailSw: 'Mishahara ya tarehe 15 na ya mwisho wa mwezi, deductions.',
    detailEn: 'Salaries of the 15th and of month-end, deductions.',
  },
  {
    id: 'mileage',
    moduleId: 'requests-approvals',
    titleSw: 'Mileage approvals',
    titleEn: 'Mileage approvals',
    detailSw: 'Idhinisha au kataa bila kulipa.',
    detailEn: 'Approve or reject without paying.',
    query: 'mileage',
  },
  {
    id: 'employees',
    moduleId: 'employees',
    titleSw: 'Orodha ya wafanyakazi',
    titleEn: 'Employee list',
    detailSw: 'Wafanyakazi na taarifa zinazokosekana.',
    detailEn: 'Employees and missing details.',
  },
];

const SHORTCUTS: Partial<Readonly<Record<AppWorkspace, readonly RoleNavShortcut[]>>> = {
  management: [
    APPROVALS,
    {
      id: 'fleet',
      moduleId: 'trips',
      titleSw: 'Safari na magari',
      titleEn: 'Trips and trucks',
      detailSw: 'Angalia safari zilizo wazi.',
      detailEn: 'Review open trips.',
    },
    {
      id: 'finance',
      moduleId: 'invoices',
      titleSw: 'Ankara zisizolipwa',
      titleEn: 'Unpaid invoices',
      detailSw: 'Orodha ya ankara zisizolipwa.',
      detailEn: 'Unpaid invoice list.',
      invoiceFilter: 'unpaid',
    },
    {
      id: 'rent',
      moduleId: 'hr',
      titleSw: 'Malipo ya rent / HR monthly',
      titleEn: 'Rent / HR monthly pay',
      detailSw: 'Chagua RENT YARD kwenye HR monthly expenses.',
      detailEn: 'Select RENT YARD on HR monthly expenses.',
    },
    {
      id: 'docs',
      moduleId: 'truck-documents',
      titleSw: 'Nyaraka zilizoisha',
      titleEn: 'Expired documents',
      detailSw: 'Stakabadhi zinazohitaji hatua.',
      detailEn: 'Documents that need action.',
      truckDocumentFilter: 'expired',
    },
    {
      id: 'hr',
      moduleId: 'hr',
      titleSw: 'Payroll na HR',
      titleEn: 'Payroll and HR',
      detailSw: 'Wafanyakazi na mishahara.',
      detailEn: 'Employees and payroll.',
    },
  ],
  finance: [
    APPROVALS,
    {
      id: 'unpaid',
      moduleId: 'invoices',
      titleSw: 'Ankara zisizolipwa',
      titleEn: 'Unpaid invoices',
      detailSw: 'Ankara na balances.',
      detailEn: 'Invoices and balances.',
      invoiceFilter: 'unpaid',
    },
    {
      id: 'expenses',
      moduleId: 'expenses',
      titleSw: 'Gharama',
      titleEn: 'Expenses',
      detailSw: 'Gharama na malipo.',
      detailEn: 'Expenses and payments.',
    },
    {
      id: 'recon',
      moduleId: 'reports-financial-exceptions',
      titleSw: 'Reconciliation',
      titleEn: 'Reconciliation',
      detailSw: 'Tofauti zinazohitaji uhakiki.',
      detailEn: 'Exceptions that need review.',
    },
    {
      id: 'payroll',
      moduleId: 'hr',
      titleSw: 'Wajibu wa payroll',
      titleEn: 'Payroll obligations',
      detailSw: 'Mishahara na deductions.',
      detailEn: 'Salaries and deductions.',
    },
    {
      id: 'rent',
      moduleId: 'hr',
      titleSw: 'Malipo ya rent',
      titleEn: 'Rent payment',
      detailSw: 'HR monthly expenses → kundi Rent.',
      detailEn: 'HR monthly expenses → Rent category.',
    },
  ],
  clerk: [
    {
      id: 'record',
      moduleId: 'expenses',
      titleSw: 'Rekodi gharama',
      titleEn: 'Record expenses',
      detailSw: 'Ingiza gharama au ankara.',
      detailEn: 'Post expenses or invoices.',
    },
    {
      id: 'invoices',
      moduleId: 'invoices',
      titleSw: 'Ankara',
      titleEn: 'Invoices',
      detailSw: 'Ankara zilizoidhinishwa.',
      detailEn: 'Approved invoices.',
    },
    {
      id: 'pay',
      moduleId: 'payments',
      titleSw: 'Malipo unayoruhusiwa',
      titleEn: 'Payments you may post',
      detailSw: 'Lipa maombi yaliyoidhinishwa.',
      detailEn: 'Pay approved requests.',
    },
    APPROVALS,
  ],
  hr_manager: PEOPLE,
  employee: PEOPLE,
  expense_approval: STAFF_APPROVALS,
  payment_approval: STAFF_APPROVALS,
  balance_transfer_approval: STAFF_APPROVALS,
  driver: [
    {
      id: 'trip',
      moduleId: 'hr',
      titleSw: 'Safari na mileage',
      titleEn: 'Trip and mileage',
      detailSw: 'Tumia Nyumbani kwa safari ya sasa.',
      detailEn: 'Use Home for the current trip.',
    },
  ],
  truck_owner: [
    {
      id: 'trucks',
      moduleId: 'truck-owners',
      titleSw: 'Magari yangu',
      titleEn: 'My trucks',
      detailSw: 'Lori, mapato, gharama na malipo unayoruhusiwa kuona.',
      detailEn: 'Trucks, income, costs and payments you may see.',
    },
  ],
  maintenance_officer: [
    {
      id: 'fleet',
      moduleId: 'fleet-maintenance',
      titleSw: 'Matengenezo',
      titleEn: 'Maintenance',
      detailSw: 'Service, tyres na breakdown.',
      detailEn: 'Service, tyres and breakdowns.',
    },
  ],
  tracking: [
    {
      id: 'trips',
      moduleId: 'trips',
      titleSw: 'Safari',
      titleEn: 'Trips',
      detailSw: 'Safari na GPS.',
      detailEn: 'Trips and GPS.',
    },
    {
      id: 'gps',
      moduleId: 'gps-ops',
      titleSw: 'Navirec',
      titleEn: 'Navirec',
      detailSw: 'Ufuatiliaji wa magari.',
      detailEn: 'Live tracking.',
    },
  ],
};

export function roleNavShortcuts(workspace: AppWorkspace): readonly RoleNavShortcut[] {
  return SHORTCUTS[workspace] ?? [APPROVALS];
}
