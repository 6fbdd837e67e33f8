/*
 * Lays out the open composer: the reference picture, the notices, the prompt field, the actions
 * and the cost links. The form in the flow's store is the one source of what is shown; typing goes
 * back through flow.edit, and the field is drawn again from the store. Style and ratio are only
 * named here, and a press moves on to the sheet where they are chosen. One lock from useLocked
 * holds the prompt field, the actions and the reference row.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { CostLinks } from "@/paid/CostLinks";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { PromptField } from "@/ui/PromptField";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { ComposerActions } from "../ComposerActions";
import { ReferenceRow } from "../ReferenceRow";
import type { DrawingFlow } from "./drawingFlow";
import type { DrawingPartProps } from "./drawingPage";
import { drawingRatio, drawingStyle } from "./drawingTool";

interface ComposerProps extends DrawingPartProps {
  onBilling(): void;
}

export function Composer({ flow, page, onBilling }: ComposerProps) {
  const { prompt, modelId, styleId, proportionId } = useStore(flow.store, ({ form }) => form);
  // Undefined as long as the list has no model with the form's id; the prompt limit then falls
  // back to 10,000 characters.
  const model = useStore(flow.models, ({ list }) => list.find(({ id }) => id === modelId));
  const isLocked = useLocked(flow);
  return (
    <View style={styles.composer}>
      <Reference flow={flow} />
      <ModelNotice flow={flow} noun="图像" />
      <BusyLine flow={flow} />
      <PromptField
        label="输入图片描述"
        placeholder="输入图片描述"
        value={prompt}
        maxLength={model?.maxPromptLength ?? 10_000}
        editable={!isLocked}
        takesFocus={prompt === ""}
        onChange={(text) => flow.edit({ prompt: text })}
      />
      <ComposerActions
        prompt={prompt}
        options={{
          text: `${drawingStyle(styleId).name}  ${drawingRatio(proportionId).name}`,
          label: "绘图风格和比例",
          // The options take the composer's place in the same sheet, and their own button shows
          // the composer again.
          onPress: () => page.show("options"),
        }}
        disabled={isLocked}
        onGenerate={flow.generate}
      />
      <CostLinks
        rules={{ title: "使用 AIGC 算力 · 消耗规则", onPress: onBilling }}
        plans={{ title: "套餐权益 ›", onPress: onBilling }}
      />
    </View>
  );
}

/** The one picture that a drawing may go by. */
function Reference({ flow }: { flow: DrawingFlow }) {
  const { pendingReferenceUpload, reference } = useStore(flow.store, ({ form }) => form);
  // A photo can be picked before the form has a reference, and it must be removable then too.
  const isPicked = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  const { muted } = useTheme();
  const isPending = pendingReferenceUpload !== undefined;
  // A pending upload goes first: with an old reference still in the form, the button speaks of
  // calling off the change, not of removing the picture. With no upload, reference or picked photo
  // there is no button.
  const drop = isPending
    ? { title: "取消本次换图", label: "取消本次换图" }
    : (reference || isPicked) && { title: "移除", label: "移除绘图参考图片" };
  return (
    <ReferenceRow
      label={isPending ? "继续上传绘图参考图片" : "上传绘图参考图片"}
      disabled={useLocked(flow)}
      onPress={flow.openReference}
      drop={drop ? { ...drop, onPress: flow.dropReference } : undefined}
    >
      {isPending ? (
        <Text kind="tiny" style={styles.resume}>
          继续上传
        </Text>
      ) : (
        <ChosenPhoto
          flow={flow}
          file={reference}
          label="绘图参考图片"
          empty={<UIIcon name="plus" size={20} color={muted} />}
        />
      )}
    </ReferenceRow>
  );
}

const styles = StyleSheet.create({
  composer: { gap: 12, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 },
  resume: { width: 28, textAlign: "center" },
});
