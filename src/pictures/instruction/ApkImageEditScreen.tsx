import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { outcomeOf } from "@/paid/records/TaskRecords";
import { useRecords } from "@/paid/records/useRecords";
import { timeOf } from "@/paid/TaskCard";
import { ToolFoot } from "@/paid/ToolFoot";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { type RecordWords, recordWords } from "@/paid/toolWords";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { templateText } from "@/templates/templateTexts";
import { ChoiceRow } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { HeaderButton } from "@/ui/HeaderButton";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { PictureCaption } from "@/ui/PictureCaption";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { useFlow } from "@/ui/useFlow";
import { Checker } from "../edits/Checker";
import { createEditFlow, type EditFlow } from "../edits/editFlow";
import type { ImageEditTask } from "../edits/editTask";
import { editRecordWords } from "../edits/editWords";
import { NativeImageServicePanels } from "../edits/NativeImageServicePanels";
import { ExamplePreview } from "./ExamplePreview";
import { type ImageEditExample, imageEdits } from "./imageEdits";
import { instructionTools } from "./instructionTools";

const imageEditTexts = {
  311: { upload: "上传图片", placeholder: "请输入修图命令，例如：将背景改为马尔代夫海边" },
  419: {
    upload: "上传商品图",
    placeholder: "请输入生图命令，例如：这是贵州高山樱桃，给我生成一套电商主图和详情页。",
  },
  420: {
    upload: "上传正面照片",
    placeholder:
      "请输入生图命令，例如：请依据我上传的人像照片，生成一套个人形象分析图卡，涵盖发型、妆容、色彩与珠宝搭配。",
  },
};
type InstructionId = keyof typeof imageEditTexts;

const words: RecordWords = {
  ...editRecordWords("改图", "改图页面"),
  back: "返回改图记录",
  stopManaging: "取消记录管理",
  refresh: "刷新改图记录",
  more: "更多改图记录",
  question: {
    ...recordWords("改图").question,
    note: "已归档的图片仍在云空间素材中保留。",
  },
};
/** When it was ordered, whether the picture is kept, and what it was told to be. */
const describe = (title: string) => (task: ImageEditTask) => ({
  title: `${title} · ${outcomeOf(task)}`,
  note: [
    timeOf(task),
    task.archive?.status === "ready" && "已归档到云空间素材和我的作品",
    task.input?.prompt ?? task.message,
  ]
    .filter(Boolean)
    .join("\n"),
  noteLines: 4,
});

const rules = {
  text: "按Tarvo当前团队可用模型报价确认，确认后预占对应普通或AIGC算力；提交结果不明时核对原请求。",
  closeLabel: "关闭改图规则",
};
const mostCharacters = 10_000;

interface ApkImageEditScreenProps {
  profileId: number;
  accountId: string;
  teamId: number;
  /** The template that the tool was opened with. */
  initialTemplate?: Pick<OrlimTemplate, "id">;
  onBack(): void;
  onBilling(): void;
}

/** One photo and an instruction: an edit, a page for a shop, or a card about someone's looks. */
export function ApkImageEditScreen({ initialTemplate, ...props }: ApkImageEditScreenProps) {
  const { accountId, teamId, onBack, onBilling } = props;
  const profileId: InstructionId =
    props.profileId === 419 || props.profileId === 420 ? props.profileId : 311;
  const flow = useFlow(() =>
    createEditFlow(instructionTools[profileId], {
      accountId,
      teamId,
      initialPrompt: initialTemplate && templateText(initialTemplate.id),
    }),
  );
  const records = useRecords(flow, { label: "返回首页并保留改图任务", leave: onBack });
  const { title } = flow.tool;
  const { prompt, source } = useStore(flow.store, ({ form }) => form);
  const isPicked = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  const isComplete = (source !== undefined || isPicked) && prompt.trim() !== "";
  return (
    <>
      <Page
        title={title}
        backLabel="返回全部"
        onBack={onBack}
        corner={<HeaderButton title="创作记录" onPress={records.open} />}
        foot={
          <ToolFoot
            flow={flow}
            notice={<ModelNotice flow={flow} noun={flow.tool.noun} />}
            title="开始改图"
            disabled={!isComplete}
            rules={rules}
            onGenerate={flow.generate}
            onBilling={onBilling}
          />
        }
      >
        <EditedPhoto flow={flow} hint={imageEditTexts[profileId].upload} />
        <Examples flow={flow} examples={imageEdits[profileId]} />
        <Instruction flow={flow} placeholder={imageEditTexts[profileId].placeholder} />
      </Page>
      <PhotoUpload flow={flow} profileId={profileId} title="上传图片" backLabel={words.backLabel} />
      <NativeImageServicePanels
        flow={flow}
        view={records}
        words={words}
        result={title}
        describe={describe(title)}
      />
    </>
  );
}

/** It goes up only when the work begins, so that a wrong tap leaves nothing in the library. */
function EditedPhoto({ flow, hint }: { flow: EditFlow; hint: string }) {
  const source = useStore(flow.store, ({ form }) => form.source);
  const isPicked = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  const { muted } = useTheme();
  const height = 883 * useDesignScale();
  return (
    <Touch
      label={source || isPicked ? "更换修图图片" : hint}
      disabled={useLocked(flow)}
      faded={false}
      style={[styles.photo, { height }]}
      onPress={flow.photo.choose}
    >
      <Checker />
      <ChosenPhoto
        flow={flow}
        file={source}
        label="修图参考图片"
        fit="contain"
        gone={<Text>原图无法读取，点按更换</Text>}
        empty={
          <>
            <UIIcon name="upload" size={34} color={muted} />
            <Text>{hint}</Text>
          </>
        }
      />
    </Touch>
  );
}

function Examples({ flow, examples }: { flow: EditFlow; examples: ImageEditExample[] }) {
  const [opened, open] = useState<ImageEditExample>();
  const disabled = useLocked(flow);
  const width = 183 * useDesignScale();
  const close = () => open(undefined);
  return (
    <>
      <ChoiceRow>
        {examples.map((example) => (
          <Touch
            key={example.id}
            label={`指令示例 ${example.title} ${example.id}`}
            style={[styles.example, { width }]}
            onPress={() => open(example)}
          >
            <OrlimCover url={example.imageUrl} height={width} />
            <PictureCaption>{example.title}</PictureCaption>
          </Touch>
        ))}
      </ChoiceRow>
      <ExamplePreview
        example={opened}
        disabled={disabled}
        onClose={close}
        onApply={(prompt) => {
          flow.edit({ prompt });
          close();
        }}
      />
    </>
  );
}

/** What is too long is refused in words; the field keeps what it had. */
function Instruction({ flow, placeholder }: { flow: EditFlow; placeholder: string }) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const write = (text: string) =>
    text.length > mostCharacters
      ? flow.steps.setError(new Error(`修图指令最多${mostCharacters}个字，请缩短后再试`))
      : flow.edit({ prompt: text });
  return (
    <View style={styles.margin}>
      <Field
        label="修图指令"
        placeholder={placeholder}
        multiline
        editable={!useLocked(flow)}
        value={prompt}
        onChangeText={write}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  photo: { alignItems: "center", justifyContent: "center", gap: 10 },
  example: { borderRadius: radii.control, overflow: "hidden" },
  margin: { marginHorizontal: 12 },
});
