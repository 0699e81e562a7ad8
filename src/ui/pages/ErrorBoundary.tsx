import { Component, type ErrorInfo, type PropsWithChildren, type ReactNode } from 'react';

import { watchNetworkReconnect } from '@/platform/connection';
import { log } from '@/platform/log';

interface ErrorBoundaryProps extends PropsWithChildren {
  /** For the error log. */
  readonly name: string;
  whenFailed(err: Error, retry: () => void): ReactNode;
}

interface ErrorState {
  readonly err: Error | null;
}

/** If the content crashes, the user sees something else in its place, and the rest of the app keeps working. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorState> {
  override state: ErrorState = { err: null };
  private stopWatching?: () => void;

  static getDerivedStateFromError(thrown: unknown): ErrorState {
    return { err: thrown instanceof Error ? thrown : new Error(String(thrown)) };
  }

  override componentDidCatch(thrown: unknown, { componentStack }: ErrorInfo) {
    const message = thrown instanceof Error ? thrown.message : String(thrown);
    log.error(`${this.props.name} ${message}${componentStack ?? ''}`);
  }

  /** Without a connection, the code of the content can't load, so it gets another try when the device is online again. */
  override componentDidMount() {
    this.stopWatching = watchNetworkReconnect(this.retry);
  }

  override componentWillUnmount() {
    this.stopWatching?.();
  }

  private readonly retry = () => this.setState({ err: null });

  override render() {
    const { err } = this.state;
    return err ? this.props.whenFailed(err, this.retry) : this.props.children;
  }
}
