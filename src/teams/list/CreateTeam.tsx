import { useState } from "react";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { TeamDialog } from "../TeamDialog";
import { TeamFeedback } from "../TeamFeedback";
import type { TeamFlow } from "../teamFlow";
import { useBlocked } from "../useBlocked";

export function CreateTeam({ flow }: { flow: TeamFlow }) {
  const [text, setText] = useState("");
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isBlocked = useBlocked(flow);
  const name = text.trim();
  return (
    <TeamDialog
      title="创建团队"
      busy={busy}
      onClose={flow.closeDialog}
      footer={
        <ButtonRow>
          <Button title="取消" disabled={busy} onPress={flow.closeDialog} />
          <Button
            kind="main"
            title="创建"
            disabled={isBlocked || name === ""}
            onPress={() => flow.execute("create", { name })}
          />
        </ButtonRow>
      }
    >
      <TeamFeedback flow={flow} />
      <Field
        label="新团队名称"
        placeholder="请输入团队名称"
        maxLength={100}
        editable={!isBlocked}
        value={text}
        onChangeText={setText}
      />
      <Text kind="note">新团队使用独立套餐和钱包，激活后可使用创作功能。</Text>
    </TeamDialog>
  );
}
