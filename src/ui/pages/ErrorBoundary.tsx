import { Component, type ErrorInfo, type PropsWithChildren, type ReactNode } from 'react';

import { log } from '@/platform/log';

interface ErrorBoundaryProps extends PropsWithChildren {
  /** What the log calls it. */
  readonly name: string;
  whenFailed(err: Error, retry: () => void): ReactNode;
}

interface ErrorState {
  readonly err: Error | null;
}

/** Stands in for what can't be drawn, and keeps it from taking the rest of the app with it. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorState> {
  override state: ErrorState = { err: null };

  static getDerivedStateFromError(thrown: unknown): ErrorState {
    return { err: thrown instanceof Error ? thrown : new Error(String(thrown)) };
  }

  override componentDidCatch(thrown: unknown, { componentStack }: ErrorInfo) {
    const message = thrown instanceof Error ? thrown.message : String(thrown);
    log.error(`${this.props.name} ${message}${componentStack ?? ''}`);
  }

  override render() {
    const { err } = this.state;
    return err ? this.props.whenFailed(err, () => this.setState({ err: null })) : this.props.children;
  }
}
