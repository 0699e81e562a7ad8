import { useState } from 'react';
import { useStore } from 'zustand';

import { Notice } from '@/ui/pages/Notice';

import { useEmployeePanel } from './EmployeePanelContext';

/** Repeats the page's latest message inside a window, because the window covers the page. */
export function ToldInWindow() {
  const { messageStore } = useEmployeePanel();
  const [before] = useState(messageStore.getState);
  const now = useStore(messageStore);
  return now === before ? null : <Notice message={now} />;
}
