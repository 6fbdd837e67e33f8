import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CostRules } from "@/paid/CostRules";
import { MainButton } from "@/paid/MainButton";
import { Notice } from "@/ui/Notice";
import { type Theme, Themed } from "@/ui/theme";
import type { NovelPipeline } from "../pipeline/novelPipeline";
import { overLimit, type StoryForm } from "./storyForm";

const rules = "按Tarvo实际模型与配音、合成分阶段核价，确认后才调用对应服务。";

interface StoryFootProps {
  story: StoryForm;
  flow: NovelPipeline;
  /** Of the main button. */
  look: Theme;
  /** A sheet says what goes wrong. */
  isCovered: boolean;
  onGenerate(): void;
  onBilling(): void;
}

/** What is wrong with the story, what a film costs, and the button that asks for the price. */
export function StoryFoot({ story, flow, look, isCovered, onGenerate, onBilling }: StoryFootProps) {
  const { form, ready: isReady, message } = useStore(story.store);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isHydrated = useStore(flow.store, ({ hydrated }) => hydrated);
  const isPriced = useStore(flow.store, ({ approval }) => approval !== undefined);
  const [tried, setTried] = useState<typeof form>();
  /** What was wrong with a story says nothing of what it has become since. */
  const isChanged = tried !== undefined && tried !== form;
  const tooLong = overLimit(form);
  const notice = message || tooLong || (isPriced || isChanged ? "" : error);
  const isUnread = !isReady || (error !== "" && !isHydrated);
  const again = { title: "重新读取", onPress: isReady ? flow.reopen : story.open };

  function generate() {
    onGenerate();
    setTried(form);
    story.say(tooLong);
    if (tooLong === "") flow.start();
  }

  return (
    <View style={styles.foot}>
      {!isCovered && <Notice text={notice} action={isUnread ? again : undefined} />}
      <CostRules title="✦ 消耗规则" text={rules} onBilling={onBilling} />
      <Themed value={look}>
        <MainButton flow={flow} title="生成视频" disabled={!isHydrated} onPress={generate} />
      </Themed>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
});
