import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { clipboard } from "@/platform/clipboard";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { linkTextLimit } from "./linkContext";
import type { LinkExtractionFlow } from "./linkFlow";

/** The words of a video, with the ways to take them over. */
export function LinkText({ flow, text }: { flow: LinkExtractionFlow; text: string }) {
  const canApply = useStore(flow.store, flow.canApply);
  const disabled = useWaiting(flow);
  const limit = linkTextLimit(flow.context.profileId);
  const copy = async () => {
    const isCopied = await clipboard.write(text).catch(() => false);
    if (!isCopied) flow.steps.setError(new Error("请手动选择并复制完整文案"));
  };
  const obstacle =
    text.length > limit
      ? `，超过原页${limit}字上限，未截断。请复制后编辑。`
      : canApply
        ? ""
        : "；当前文字已有修改或原输入基线缺失，可复制完整结果。";
  return (
    <>
      <Text kind="entry" selectable>
        {text}
      </Text>
      <Text kind="note">
        全文 {text.length}字{obstacle}
      </Text>
      <Button
        kind="main"
        title="使用此提取文案"
        disabled={disabled || !canApply}
        onPress={flow.takeText}
      />
      <Button title="复制完整提取文案" onPress={copy} />
    </>
  );
}
