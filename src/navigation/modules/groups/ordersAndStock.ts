/*
 * Describes the catalogue card for orders and stock, with its modules in display order. Each entry
 * names its endpoint and the two fields that a row shows. Except for one module with its own
 * screen, the entries rely on the generic list.
 */
import type { ModuleGroup } from '../moduleEntry';

export const ordersAndStock: ModuleGroup = {
  id: 'orders-stock',
  titleSw: 'Oda na stoaki',
  titleEn: 'Orders & stock',
  subtitleSw: 'Katalogi, inventory, oda na malipo ya oda.',
  subtitleEn: 'Catalog, inventory, stock orders and order payments.',
  modules: [
    {
      id: 'stock-items',
      title: 'Stock Items (catalog)',
      endpoint: '/stock-items',
      primaryKey: 'item_name',
      secondaryKey: 'status',
      icon: 'pricetags-outline',
    },
    {
      id: 'stocks',
      title: 'Stocks (inventory)',
      endpoint: '/stocks',
      primaryKey: 'item_name',
      secondaryKey: 'in_stock',
      listOnly: true,
      icon: 'layers-outline',
    },
    {
      id: 'stock-orders',
      title: 'Stock Orders',
      endpoint: '/stock-orders',
      primaryKey: 'order_number',
      secondaryKey: 'order_date',
      icon: 'cart-outline',
    },
    {
      id: 'long-due-orders',
      title: 'Long due orders',
      endpoint: '/stock-orders',
      primaryKey: 'order_number',
      secondaryKey: 'order_date',
      icon: 'time-outline',
      // Shares its endpoint and fields with 'stock-orders', so the screen is what sets this module
      // apart. Without it, the tab would show the same generic list of all stock orders. It takes
      // nothing from the tab, so a query passed on opening has no effect here.
      screen: () => ({ name: 'LongDueOrdersScreen', props: {} }),
    },
    {
      id: 'order-payments',
      title: 'Order Payments',
      endpoint: '/order-payments',
      primaryKey: 'id',
      secondaryKey: 'payment_date',
      listOnly: true,
      icon: 'card-outline',
    },
  ],
};
