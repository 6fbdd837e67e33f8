import { useState } from "react";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { VoiceDialog } from "@/ui/overlays/VoiceDialog";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import type { TeamVoice } from "../records/teamVoices";
import { typedName } from "../records/voiceFields";
import { RequestNotice } from "../request/RequestNotice";
import type { CloneFlow } from "./cloneFlow";

interface VoiceManagementProps {
  flow: CloneFlow;
  voice: TeamVoice;
  onClose(): void;
}

/** Renames a voice of the team, or removes it. */
export function VoiceManagement({ flow, voice, onClose }: VoiceManagementProps) {
  const [action, setAction] = useState<"menu" | "rename" | "remove">("menu");
  const [name, setName] = useState(voice.name);
  const disabled = useWaiting(flow);
  const titles = { menu: voice.name, rename: "重命名音色", remove: "移出团队音色" };

  async function finish(step: Promise<boolean>) {
    if (await step) onClose();
  }

  return (
    <VoiceDialog visible title={titles[action]} onClose={onClose}>
      <RequestNotice flow={flow} />
      {action === "menu" && (
        <Group>
          <Row title="重命名" onPress={() => setAction("rename")} />
          <Row title="移出团队音色" onPress={() => setAction("remove")} />
        </Group>
      )}
      {action === "rename" && (
        <>
          <Field
            autoFocus
            label="新音色名称"
            value={name}
            editable={!disabled}
            onChangeText={(text) => setName(typedName(text, 20))}
          />
          <Button
            kind="main"
            title="保存名称"
            disabled={disabled || name.trim() === ""}
            onPress={() => finish(flow.rename(voice, name))}
          />
        </>
      )}
      {action === "remove" && (
        <>
          <Text>确认将“{voice.name}”移出团队音色？</Text>
          <Text kind="note">移出后不能再用它发起新的团队配音，已有创建记录保留。</Text>
          <Button
            kind="grave"
            title="确认移出"
            disabled={disabled}
            onPress={() => finish(flow.remove(voice))}
          />
        </>
      )}
    </VoiceDialog>
  );
}
