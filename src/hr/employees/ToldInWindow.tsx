import { useState } from 'react';
import { useStore } from 'zustand';

import { Notice } from '@/ui/pages/Notice';

import { useEmployeePanel } from './EmployeePanelContext';

/** What became of the last press in a window: the line of the HR pages is behind it. */
export function ToldInWindow() {
  const { told } = useEmployeePanel();
  const [before] = useState(told.getState);
  const now = useStore(told);
  return now === before ? null : <Notice told={now} />;
}
