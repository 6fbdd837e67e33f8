import { useStore } from "zustand";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import type { RelayedRequestFlow } from "./relayedRequest";

const usualWords = {
  expired: "原操作已超时，请先核对结果",
  unconfirmed: "原操作结果待核对，未重新提交",
};

interface RequestBoxProps {
  request: Pick<RelayedRequestFlow, "store">;
  steps: Steps;
  /** What the desktop client is asked for, by the action. */
  awaited: { catalogue: string; draft: string };
  /** What is said of a request that came to nothing, and of one in doubt. */
  words?: typeof usualWords;
  checkTitle: string;
  /** Leads on without the answer. */
  leaveTitle: string;
  onCheck(): void;
  onLeave(): void;
  /** Sends the same again, where a request in doubt is not left. */
  onResend?: { title: string; press(): void };
}

/** Tells of a request whose answer isn't there, and how to go on. */
export function RequestBox({ request, steps, awaited, ...props }: RequestBoxProps) {
  const { words = usualWords, onResend } = props;
  const { request: current, state, isRefused } = useStore(request.store);
  const busy = useStore(steps.state, isUserBusy);
  const isAsking = useStore(steps.state, (steps) => steps.busy);
  // At first it is asked by itself: only if that fails is there something to tell.
  if (!current || state === "completed" || (state === "" && isAsking)) return null;
  const texts = {
    pending: `正在等待电脑返回${awaited[current.action]}`,
    expired: isRefused ? "电脑已答复，但原内容已不能使用" : words.expired,
    unconfirmed: words.unconfirmed,
    "": words.unconfirmed,
  };
  const isInDoubt = state === "unconfirmed";
  const canLeave = state === "expired" || (isInDoubt && !onResend);
  return (
    <Arrival>
      <Notice kind="info" text={texts[state]} />
      <Button kind="link" title={props.checkTitle} disabled={busy} onPress={props.onCheck} />
      {isInDoubt && onResend && (
        <Button kind="link" title={onResend.title} disabled={busy} onPress={onResend.press} />
      )}
      {canLeave && (
        <Button kind="link" title={props.leaveTitle} disabled={busy} onPress={props.onLeave} />
      )}
    </Arrival>
  );
}
