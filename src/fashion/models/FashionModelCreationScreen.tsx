import { useEffect, useState } from "react";
import { StyleSheet, TextInput, View } from "react-native";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { useResultView } from "@/paid/useResultView";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { PictureCaption } from "@/ui/PictureCaption";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { largestLetters, radii, texts, useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { type ModelPreset, modelCreation } from "../catalog/fashionRegistry";
import { asPerson } from "../catalog/modelPresets";
import { PictureTile, tileGap, useTileSize } from "../catalog/PictureTile";
import { FashionBackdrop } from "../FashionBackdrop";
import type { FashionMaterials } from "../materials/fashionMaterialsFlow";
import { ModelQuoteSheet } from "./ModelQuoteSheet";
import { ModelResult } from "./ModelResult";
import { createModelFlow, type ModelFlow } from "./modelFlow";
import { modelTool } from "./modelTool";
import { PresetSheet } from "./PresetSheet";

const titlePicture = require("../../../assets/orlim-apk/fashion/ai_model_title.png");

interface FashionModelCreationScreenProps {
  accountId: string;
  teamId: number;
  /** Where the team's own models are kept. */
  materials: FashionMaterials["model"];
  onBack(): void;
  onBilling(): void;
  /** Takes the finished model into the try-on, or fails with the reason. */
  onUse(file: CloudFile): Promise<unknown>;
}

const rules = {
  text: "模特生成使用当前团队的Tarvo模型和算力报价，确认后提交。返回页面后核对原任务，不自动重新生成。",
  label: "模特生成消耗规则",
  closeLabel: "关闭模特消耗规则",
};

/** Someone new to dress, from a description or after an example. */
export function FashionModelCreationScreen(props: FashionModelCreationScreenProps) {
  const { accountId, teamId, materials, onBack, onBilling, onUse } = props;
  const flow = useFlow(() => createModelFlow({ accountId, teamId }));
  const view = useResultView(flow);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  useOwnModel(flow, materials);
  return (
    <Page
      title={modelCreation.title}
      backLabel="返回选择模特"
      onBack={onBack}
      backdrop={<FashionBackdrop />}
      foot={
        <ToolFoot
          flow={flow}
          notice={<ModelNotice flow={flow} noun={modelTool.noun} />}
          title="立即生成"
          rules={rules}
          onGenerate={isPending ? view.open : () => flow.getQuote()}
          onBilling={onBilling}
        />
      }
    >
      <Presets flow={flow} />
      <Description flow={flow} />
      <ModelQuoteSheet flow={flow} />
      <ModelResult flow={flow} view={view} onUse={onUse} />
    </Page>
  );
}

/** What was made is found among the team's own models, whether it is used at once or not. */
function useOwnModel({ store, steps }: ModelFlow, materials: FashionMaterials["model"]) {
  const fileId = useStore(store, ({ task }) => task?.archive?.file?.id);
  useEffect(() => {
    if (fileId === undefined) return;
    materials
      .register(fileId)
      .catch((error: unknown) => steps.setError(error, "原模特尚未加入我的模特"));
  }, [fileId, materials, steps]);
}

function Presets({ flow }: { flow: ModelFlow }) {
  const [chosen, choose] = useState<ModelPreset>();
  const isLocked = useLocked(flow);
  const size = useTileSize(4, 1.33);
  return (
    <View style={styles.part}>
      <View style={styles.heading}>
        <ShippedPicture picture={titlePicture} style={styles.title} />
        <View style={styles.words}>
          <Text kind="section">{modelCreation.heading}</Text>
          <Text kind="note">{modelCreation.description}</Text>
        </View>
      </View>
      <View style={styles.presets}>
        {modelCreation.presets.map((preset) => (
          <PictureTile
            key={preset.id}
            label={`模特案例${preset.name}`}
            size={size}
            disabled={isLocked}
            onPress={() => choose(preset)}
          >
            <OrlimCover url={asPerson(preset.url)} height={size.height} />
            <PictureCaption>{preset.name}</PictureCaption>
          </PictureTile>
        ))}
      </View>
      <PresetSheet
        preset={chosen}
        onClose={() => choose(undefined)}
        onUse={({ id, prompt }) => {
          flow.edit({ prompt, presetId: id });
          choose(undefined);
        }}
      />
    </View>
  );
}

function Description({ flow }: { flow: ModelFlow }) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const isLocked = useLocked(flow);
  const { surface, ink, muted } = useTheme();
  const look = { minHeight: 552 * useDesignScale(), backgroundColor: surface, color: ink };
  return (
    <View style={styles.part}>
      <Text kind="section">模特形象描述</Text>
      <TextInput
        maxFontSizeMultiplier={largestLetters}
        multiline
        accessibilityLabel="模特形象描述"
        placeholder={modelCreation.hint}
        placeholderTextColor={muted}
        value={prompt}
        editable={!isLocked}
        style={[styles.field, look]}
        onChangeText={(text) => flow.edit({ prompt: text })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, paddingHorizontal: 12 },
  heading: { flexDirection: "row", alignItems: "center", gap: 8 },
  title: { width: 60, height: 43 },
  words: { flex: 1, gap: 2 },
  presets: { flexDirection: "row", flexWrap: "wrap", gap: tileGap, paddingTop: 4 },
  field: { ...texts.entry, padding: 14, borderRadius: radii.card, textAlignVertical: "top" },
});
