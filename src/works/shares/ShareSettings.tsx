import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { PinField, ShareFields } from "./ShareFields";
import { isUpdateComplete, type ShareForm } from "./shareForm";
import type { WorkShareFlow } from "./workShareFlow";

const pinActions: [ShareForm["pinAction"], string][] = [
  ["keep", "保留原密码设置"],
  ["set", "设置新密码"],
  ["remove", "取消访问密码"],
];

/** Changes a link that others may have already. */
export function ShareSettings({ flow }: { flow: WorkShareFlow }) {
  const { form, share, isInDoubt } = useStore(flow.store);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isExpired = share?.state === "created" && share.expired;
  const fields = { form, disabled: busy || isInDoubt, edit: flow.edit };
  return (
    <>
      <Notice kind="info" text={isExpired ? "延长有效期后，原分享链接会重新生效。" : ""} />
      <ShareFields {...fields} canKeepEnd />
      <Section title="访问密码">
        <Group>
          {pinActions.map(([pinAction, title]) => (
            <Row
              key={pinAction}
              title={title}
              selected={form.pinAction === pinAction}
              disabled={fields.disabled}
              onPress={() => flow.edit({ pinAction, pin: "" })}
            />
          ))}
        </Group>
      </Section>
      {form.pinAction === "set" && <PinField {...fields} />}
      <Notice text={isInDoubt ? "原修改结果待核对，未重新保存。请先读取当前设置。" : ""} />
      <Button title="核对分享设置" disabled={busy} onPress={flow.checkSettings} />
      <Button
        kind="main"
        title="保存分享设置"
        disabled={fields.disabled || !isUpdateComplete(form)}
        onPress={flow.saveSettings}
      />
    </>
  );
}
