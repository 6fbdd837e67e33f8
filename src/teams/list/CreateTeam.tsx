import { useState } from "react";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { ChangeDialog } from "../ChangeDialog";
import type { TeamFlow } from "../teamFlow";
import { useBlocked } from "../useBlocked";

export function CreateTeam({ flow }: { flow: TeamFlow }) {
  const [text, setText] = useState("");
  const isBlocked = useBlocked(flow);
  const name = text.trim();
  return (
    <ChangeDialog
      flow={flow}
      title="创建团队"
      action={{
        title: "创建",
        disabled: name === "",
        onPress: () => flow.execute("create", { name }),
      }}
    >
      <Field
        label="新团队名称"
        placeholder="请输入团队名称"
        maxLength={100}
        editable={!isBlocked}
        value={text}
        onChangeText={setText}
      />
      <Text kind="note">新团队使用独立套餐和钱包，激活后可使用创作功能。</Text>
    </ChangeDialog>
  );
}
