import { useStore } from "zustand";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import type { RelayedRequestFlow } from "./relayedRequest";

interface RequestBoxProps {
  request: Pick<RelayedRequestFlow, "store">;
  steps: Steps;
  /** What the desktop client is asked for, by the action. */
  awaited: { catalogue: string; draft: string };
  checkTitle: string;
  /** Leads on without the answer. */
  leaveTitle: string;
  onCheck(): void;
  onLeave(): void;
}

/** Tells of a request whose answer isn't there, and how to go on. */
export function RequestBox({ request, steps, awaited, ...props }: RequestBoxProps) {
  const { request: current, state, isRefused } = useStore(request.store);
  const busy = useStore(steps.state, isUserBusy);
  if (!current || state === "completed") return null;
  const words = {
    pending: `正在等待电脑返回${awaited[current.action]}`,
    expired: isRefused ? "电脑已答复，但原内容已不能使用" : "原操作已超时，请先核对结果",
    unconfirmed: "原操作结果待核对，未重新提交",
    "": "原操作结果待核对，未重新提交",
  };
  const canLeave = state === "unconfirmed" || state === "expired";
  return (
    <>
      <Notice kind="info" text={words[state]} />
      <Button kind="link" title={props.checkTitle} disabled={busy} onPress={props.onCheck} />
      {canLeave && (
        <Button kind="link" title={props.leaveTitle} disabled={busy} onPress={props.onLeave} />
      )}
    </>
  );
}
