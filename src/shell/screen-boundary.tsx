import { Component, type ReactNode } from "react";
import { DataState } from "@/ui/data-state";
import { Page } from "@/ui/page";

/** A screen that throws fails alone: the tabs, the player and the way back live on. */
export class ScreenBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override render() {
    if (!this.state.failed) return this.props.children;
    return (
      <Page>
        <DataState
          title="页面出现问题"
          detail="请重试；若仍然失败，请稍后再来。"
          onRetry={() => this.setState({ failed: false })}
        />
      </Page>
    );
  }
}
