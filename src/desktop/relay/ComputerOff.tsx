import { useStore } from "zustand";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { Notice } from "@/ui/Notice";
import type { RelayClient } from "./relayClient";
import { isOnline } from "./relayRecords";

interface ComputerOffProps {
  relay: RelayClient;
  steps: Steps;
  /** Leads to where a computer is connected. */
  onConnect(): void;
  /** Looks again whether it is there. */
  onCheck(): void;
}

/** Says why nothing can be planned while the computer isn't there, and leads on. */
export function ComputerOff({ relay, steps, onConnect, onCheck }: ComputerOffProps) {
  const { connection } = useStore(relay.store);
  const state = useStore(steps.state);
  const disabled = isUserBusy(state);
  const isBeingRead = !connection && state.busy;
  if (isOnline(connection) || isBeingRead) return null;
  if (connection?.connected === false)
    return (
      <Notice
        kind="info"
        text="尚未连接执行电脑，连接后即可生成方案。"
        action={{ title: "连接执行电脑", disabled, onPress: onConnect }}
      />
    );
  return (
    <Notice
      kind="info"
      text={connection ? "执行电脑当前不在线，上线后即可生成方案。" : "尚未读到执行电脑的状态。"}
      action={{ title: "检查原电脑连接", disabled, onPress: onCheck }}
    />
  );
}
