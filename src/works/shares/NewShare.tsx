import { View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { VoiceConsent } from "@/ui/VoiceConsent";
import type { WorkRecord } from "../workRecords";
import { PinField, ShareFields } from "./ShareFields";
import { isNewShareComplete } from "./shareForm";
import type { WorkShareFlow } from "./workShareFlow";

interface NewShareProps {
  flow: WorkShareFlow;
  work: WorkRecord;
}

/** What a new link is to show, and to whom. */
export function NewShare({ flow, work }: NewShareProps) {
  const isSaved = useStore(flow.store, (state) => state.isSaved) || work.fileId !== undefined;
  const busy = useStore(flow.steps.state, (state) => state.busy);
  return (
    <>
      <View style={{ gap: 4 }}>
        <Text kind="section">{work.name || "所选成片"}</Text>
        <Text kind="note">
          生成一条对外访问链接，仅包含本次所选成片。不会分享登录状态或整个项目。
        </Text>
      </View>
      {isSaved ? <Wishes flow={flow} /> : <SaveFirst flow={flow} work={work} />}
      <Button kind="link" title="分享记录" disabled={busy} onPress={flow.loadList} />
    </>
  );
}

function Wishes({ flow }: Pick<NewShareProps, "flow">) {
  const { form, isReady } = useStore(flow.store);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const { hasPassword, consent } = form;
  const fields = { form, disabled: busy, edit: flow.edit };
  return (
    <>
      <ShareFields {...fields} />
      <Group>
        <Row
          isTicked
          title="设置访问密码"
          label="设置成片访问密码"
          selected={hasPassword}
          disabled={busy}
          onPress={() => flow.edit({ hasPassword: !hasPassword, pin: "" })}
        />
      </Group>
      {hasPassword && <PinField {...fields} />}
      <VoiceConsent
        checked={consent}
        disabled={busy}
        label="我已核对成片与访问范围，同意创建分享链接"
        text="我已核对成片与访问范围，同意创建分享链接。"
        onChange={() => flow.edit({ consent: !consent })}
      />
      <Button
        kind="main"
        title="创建分享链接"
        disabled={busy || !isReady || !isNewShareComplete(form)}
        onPress={flow.create}
      />
    </>
  );
}

function SaveFirst({ flow, work }: NewShareProps) {
  const isSaving = useStore(flow.store, (state) => state.isSaving);
  const canSave = work.source === "cloud-generation";
  const busy = useStore(flow.steps.state, (state) => state.busy);
  return (
    <>
      <Text>
        请先把原成片保存到团队素材，分享将使用已校验的视频副本。此步骤占用团队云空间，不重新生成或扣算力。
      </Text>
      {canSave && (
        <Button
          kind="main"
          title={isSaving ? "核对原视频保存" : "保存原视频以便分享"}
          disabled={busy}
          isAtWork={busy}
          onPress={flow.saveFilm}
        />
      )}
    </>
  );
}
