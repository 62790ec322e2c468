import { Component, type ReactNode } from 'react';

/** A reply that can't be drawn is left out: the rest of its conversation comes back at every start, and must show. */
export class BlockBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError(): { failed: boolean } {
    return { failed: true };
  }

  override render(): ReactNode {
    return this.state.failed ? null : this.props.children;
  }
}
