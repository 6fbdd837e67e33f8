import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { MainButton } from "@/paid/MainButton";
import { Price } from "@/paid/PriceSheet";
import { useWaiting } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import type { StoryForm } from "../form/storyForm";
import { novelConfig } from "../novelForm";
import { createStoryFlow, isStoryPending, type StoryFlow, type StoryScope } from "./storyFlow";

interface StoryWriterProps extends StoryScope {
  story: StoryForm;
  visible: boolean;
  onClose(): void;
}

const words = {
  ...quoteWords("故事"),
  title: "核对故事创作报价",
  consent: "同意故事创作报价",
  consentText: "我已核对本次内容和算力消耗",
};

/** Asks what a story shall be about, and what it costs, over the page whose field it is for. */
export function StoryWriter({ story, visible, onClose, ...scope }: StoryWriterProps) {
  const flow = useNovelStory(scope, story, onClose);
  const isQuoted = useStore(flow.store, ({ quote }) => quote !== undefined);
  const isWaiting = useWaiting(flow);
  const leave = () => {
    if (!isQuoted) onClose();
    else if (!isWaiting) flow.cancelQuote();
  };
  const name = isQuoted ? "quote" : "theme";
  return (
    <Sheet
      name={visible || isQuoted ? name : undefined}
      closeLabel={isQuoted ? "返回故事主题" : "关闭故事设置"}
      onClose={leave}
    >
      {isQuoted ? <Quote flow={flow} /> : <Theme flow={flow} story={story} />}
    </Sheet>
  );
}

function useNovelStory(scope: StoryScope, story: StoryForm, onFilled: () => void) {
  return useFlow(() =>
    createStoryFlow(scope, {
      form: story.form,
      say: story.say,
      async adopt(text, isWanted) {
        const isFilled = await story.adopt(text, isWanted);
        if (isFilled) onFilled();
        return isFilled;
      },
    }),
  );
}

function Theme({ flow, story }: { flow: StoryFlow; story: StoryForm }) {
  const form = useStore(story.store, (state) => state.form);
  const { notice, ...state } = useStore(flow.store);
  const error = useStore(flow.steps.state, (step) => step.error);
  const isWaiting = useWaiting(flow);
  const mode = novelConfig(form);
  const style = mode.styleList.find(({ id }) => id === form.styleId);
  const failure = state.result?.status === "failed" ? state.result.message : "";
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={styles.scroller}
      contentContainerStyle={styles.column}
    >
      <Text kind="section">AI创作故事</Text>
      <View style={styles.style}>
        <View style={styles.cover}>
          <OrlimCover url={style?.cover} height={48} />
        </View>
        <Text>已选择“{style?.name}”风格 ✓</Text>
      </View>
      <Text kind="section">1. 内容主题</Text>
      <Field
        label="故事主题"
        placeholder={mode.storyTitle}
        value={form.storyTitle}
        maxLength={500}
        multiline
        style={styles.theme}
        onChangeText={(storyTitle) => story.edit({ storyTitle })}
      />
      <Text kind="section">
        2. 主要内容情节 <Text tone="muted">（可选填）</Text>
      </Text>
      <Field
        label="主要内容情节"
        placeholder={mode.storyContent}
        value={form.storyContent}
        maxLength={2000}
        multiline
        onChangeText={(storyContent) => story.edit({ storyContent })}
      />
      {isStoryPending(state) && !isWaiting && (
        <>
          <Text kind="note">原故事结果待核对，点击生成故事核对原请求。</Text>
          {!state.result && <Button kind="link" title="放弃原请求" onPress={flow.giveUp} />}
        </>
      )}
      <Notice text={error || failure} />
      <Notice kind="info" text={notice} />
      <MainButton flow={flow} title="生成故事" onPress={flow.generate} />
    </ScrollView>
  );
}

function Quote({ flow }: { flow: StoryFlow }) {
  const { models, model, repaired } = useStore(flow.store);
  const isWaiting = useWaiting(flow);
  const back = { title: "返回修改", onPress: flow.cancelQuote };
  const notice = repaired
    ? "继续原故事请求，沿用原编号；结果仅在正文未被修改时回填。"
    : "本次生成故事正文，结果填入故事内容并保存到自己的脚本草稿。";
  return (
    <Price
      flow={flow}
      words={words}
      proof="text"
      notice={notice}
      links={repaired ? [{ title: "放弃原请求", onPress: flow.giveUp }, back] : [back]}
    >
      <View accessibilityRole="radiogroup" style={styles.models}>
        {models.map(({ id, name }) => (
          <Row
            key={id}
            title={name}
            label={`故事模型 ${name}`}
            selected={id === model}
            disabled={isWaiting || repaired !== undefined}
            onPress={() => flow.chooseModel(id)}
          />
        ))}
      </View>
    </Price>
  );
}

const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  column: { gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 16 },
  style: { flexDirection: "row", alignItems: "center", gap: 12 },
  cover: { width: 48, height: 48, borderRadius: 10, overflow: "hidden" },
  theme: { minHeight: 72 },
  models: { marginHorizontal: -16 },
});
