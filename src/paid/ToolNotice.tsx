import type { ComponentProps } from "react";
import { useStore } from "zustand";
import { Notice } from "@/ui/Notice";
import { type Readable, type ToolFlow, useWaiting } from "./toolControls";

interface ToolNoticeProps {
  flow: ToolFlow;
  /** What the user can do about a refusal, other than changing the form. */
  action?: ComponentProps<typeof Notice>["action"];
}

/** What went wrong last. A tool that couldn't read what it had stored stays closed. */
export function ToolNotice({ flow, action }: ToolNoticeProps) {
  const { ready, receipt } = useStore(flow.store);
  const { error, failed } = useStore(flow.steps.state);
  const isClosed = !ready && failed;
  return (
    <Notice
      text={error}
      note={isClosed ? "已暂停新提交，请返回后核对原记录。" : undefined}
      action={ready && failed && !receipt ? action : undefined}
    />
  );
}

interface ModelNoticeProps {
  flow: ToolFlow & { choice: Readable<{ isRefused: boolean }>; showModels(): void };
  /** What the tool makes. */
  noun: string;
}

/** For tools with a choice of models: another one may take what this one refused. */
export function ModelNotice({ flow, noun }: ModelNoticeProps) {
  const isRefused = useStore(flow.choice, (state) => state.isRefused);
  const disabled = useWaiting(flow);
  const action = { title: `选择其他${noun}模型`, disabled, onPress: flow.showModels };
  return <ToolNotice flow={flow} action={isRefused ? action : undefined} />;
}
