import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ModelNotice, ToolNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { ApkGuideLanding } from "@/ui/ApkGuideLanding";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { PictureCaption } from "@/ui/PictureCaption";
import { usePageWidth } from "@/ui/pageWidth";
import { Touch } from "@/ui/Touch";
import { radii } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { createEditFlow, type EditFlow } from "../edits/editFlow";
import { editRecordWords } from "../edits/editWords";
import { NativeImageServicePanels } from "../edits/NativeImageServicePanels";
import { InteriorForm } from "./InteriorForm";
import { InteriorSteps } from "./InteriorSteps";
import { interior } from "./interior";
import { firstStyleOf, readInteriorOptions } from "./interiorOptions";
import { interiorTool as tool } from "./interiorTool";

const film = require("../../../assets/orlim-apk/guides/jiazhuang.mp4");

const words = { ...editRecordWords(tool.noun, "装修设计"), manage: "" };

interface InteriorServiceScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
  onBilling(): void;
}

/** A photo of a place, furnished in another style. */
export function InteriorServiceScreen({ accountId, teamId, ...page }: InteriorServiceScreenProps) {
  const flow = useFlow(() => createEditFlow(tool, { accountId, teamId }));
  const records = useRecords(flow);
  return (
    <>
      <ApkInteriorScreen {...page} flow={flow} onRecords={records.open} />
      <PhotoUpload
        flow={flow}
        profileId={tool.profileId}
        title="上传装修照片"
        backLabel={words.backLabel}
      />
      <NativeImageServicePanels flow={flow} view={records} words={words} result="装修效果图" />
    </>
  );
}

interface ApkInteriorScreenProps {
  flow: EditFlow;
  onBack(): void;
  onBilling(): void;
  onRecords(): void;
}

/** First a film of what the tool does, then what the photo shows, then its new style. */
function ApkInteriorScreen({ flow, onBack, onBilling, onRecords }: ApkInteriorScreenProps) {
  const [step, setStep] = useState(0);
  const [isBegun, begin] = useState(false);
  const error = useStore(flow.steps.state, (state) => state.error);
  const { nativeOptions, source } = useStore(flow.store, ({ form }) => form);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const isPicked = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  const disabled = useLocked(flow);
  const options = readInteriorOptions(nativeOptions);

  /** Who only looked back at the scenes, or comes back to the tool, finds their own words again. */
  function selectScene(sceneId: number) {
    // An open order keeps its scene.
    if (isPending) return onRecords();
    const isKept = isBegun || options.prompt !== "";
    const isSame = isKept && sceneId === options.sceneId;
    if (!isSame) flow.edit({ nativeOptions: firstStyleOf(sceneId) });
    begin(true);
    setStep(2);
  }

  function generate() {
    if (isPending) return onRecords();
    if (source || isPicked) return flow.generate();
    flow.steps.setError(new Error("请先上传装修照片"));
  }

  if (step === 0)
    return (
      <ApkGuideLanding
        title={tool.title}
        film={film}
        error={error}
        onBack={onBack}
        onRecords={onRecords}
      >
        <Button kind="main" title="开始设计" onPress={() => setStep(1)} />
      </ApkGuideLanding>
    );
  return (
    <Page
      key={step}
      title={tool.title}
      backLabel="返回全部"
      onBack={onBack}
      corner={<HeaderButton title="生成记录" onPress={onRecords} />}
      foot={
        step === 1 ? (
          <View style={styles.foot}>
            <ToolNotice flow={flow} />
            <Button kind="main" title="去设计" onPress={() => selectScene(options.sceneId)} />
          </View>
        ) : (
          <ToolFoot
            flow={flow}
            notice={<ModelNotice flow={flow} noun={tool.noun} />}
            title="生成效果图"
            rules={{ title: "✦ 消耗规则", closeLabel: "关闭装修弹层" }}
            onGenerate={generate}
            onBilling={onBilling}
          />
        )
      }
    >
      <InteriorSteps step={step} onStep={setStep} />
      {step === 1 ? (
        <Scenes onSelect={selectScene} />
      ) : (
        <InteriorForm flow={flow} options={options} disabled={disabled} />
      )}
    </Page>
  );
}

function Scenes({ onSelect }: { onSelect(sceneId: number): void }) {
  const width = (usePageWidth() - 32) / 2;
  return (
    <View style={styles.scenes}>
      {interior.materialCategoryList.map(({ id, name, imageUrl }) => (
        <Touch key={id} label={name} style={[styles.scene, { width }]} onPress={() => onSelect(id)}>
          <OrlimCover url={imageUrl} height={width * 0.75} />
          <PictureCaption size={13}>{name}</PictureCaption>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 12, paddingHorizontal: 12, paddingBottom: 12 },
  scenes: { flexDirection: "row", flexWrap: "wrap", gap: 8, paddingHorizontal: 12 },
  scene: { borderRadius: radii.control, overflow: "hidden" },
});
