/*
 * Puts one writing tool on a page: the input, the error, the finished text and the related tools,
 * with the price sheet and the history laid over it. One flow is created here and handed to the
 * form, the finished text and the price sheet, so they share its store and talk through it rather
 * than through props. What the user types goes into that store by flow.edit, and the main button
 * then asks for a quote. The history gets the scope instead of the flow.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { MainButton } from "@/paid/MainButton";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import type { WritingProfile } from "./catalog/writingCatalog";
import { FinishedText } from "./FinishedText";
import { LinkSheet } from "./LinkSheet";
import { RelatedTools } from "./RelatedTools";
import { WritingBackdrop } from "./WritingBackdrop";
import { WritingCreationHistory } from "./WritingCreationHistory";
import { WritingQuoteSheet } from "./WritingQuoteSheet";
import { createWritingFlow, isPending, type WritingFlow } from "./writingFlow";
import type { WritingScope } from "./writingRequest";
import { writingProfile } from "./writingTask";

interface WritingScreenProps extends WritingScope {
  /** The tool whose related tools are listed; they stay the same while the user goes through them. */
  relatedRootId?: number;
  /**
   * Goes into the flow when that is created; from then on the store holds the topic.
   */
  initialTopic?: string;
  onBack(): void;
  onOpen(profile: WritingProfile): void;
  /** Leads to where films are made of stories. */
  onStory?(story: string): void;
}

const lyrics = {
  backLabel: "返回全部",
  history: "历史记录",
  input: "歌词创作要求",
  action: "开始创作",
};

/**
 * Lyrics have fixed words, the other tools build theirs from the profile. Tool 119, for example,
 * is labelled with its title followed by 输入内容, and as its txtToVideo is true its button reads 一键成片
 * instead of 使用.
 */
const wordsOf = ({ id, title, txtToVideo }: WritingProfile) =>
  id === 317
    ? lyrics
    : {
        backLabel: "返回更多AI功能",
        history: "生成记录",
        input: `${title}输入内容`,
        action: txtToVideo ? "一键成片" : "使用",
      };

/** One tool that writes: what it is to be about, the price, and the text. */
export function WritingScreen(props: WritingScreenProps) {
  // Without a root the tool counts as its own, so a page opened directly lists what is related to
  // itself.
  const { accountId, teamId, profileId, relatedRootId = profileId, initialTopic } = props;
  // Flow and history get the same scope, so both speak of one account, team and tool.
  const scope = { accountId, teamId, profileId };
  const flow = useFlow(() => createWritingFlow({ ...scope, initialTopic }));
  const [isHistoryOpen, setHistoryOpen] = useState(false);
  const profile = writingProfile(profileId);
  const words = wordsOf(profile);
  // Errors live in the flow's steps, apart from the topic. With otherSupport 1 and an onStory
  // handler, an error also brings up the button that leads to story films. That button reads the
  // topic at the moment of the press, so this component needs no subscription that would render
  // the whole page at each keystroke.
  const error = useStore(flow.steps.state, (state) => state.error);
  return (
    <>
      <Page
        title={profile.title}
        backLabel={words.backLabel}
        onBack={props.onBack}
        corner={<HeaderButton title={words.history} onPress={() => setHistoryOpen(true)} />}
      >
        {profile.subtitle !== "" && <WritingBackdrop />}
        <View style={styles.column}>
          {profile.subtitle !== "" && (
            <Text kind="small" tone="muted" style={styles.subtitle}>
              ✦ {profile.subtitle} ✦
            </Text>
          )}
          <TopicForm flow={flow} profile={profile} />
          <Notice text={error} />
          {profile.otherSupport === 1 && error !== "" && props.onStory && (
            <Button
              title="用小说推文视频制作"
              onPress={() => props.onStory?.(flow.store.getState().topic)}
            />
          )}
          <FinishedText flow={flow} />
          <RelatedTools rootId={relatedRootId} openId={profileId} onOpen={props.onOpen} />
        </View>
      </Page>
      <WritingQuoteSheet flow={flow} />
      <WritingCreationHistory
        {...scope}
        visible={isHistoryOpen}
        onClose={() => setHistoryOpen(false)}
      />
    </>
  );
}

interface TopicFormProps {
  flow: WritingFlow;
  profile: WritingProfile;
}

function TopicForm({ flow, profile }: TopicFormProps) {
  // maxToken counts UTF-16 units, just as topic.length and maxLength do, so the three can be
  // compared. An empty subtitle, as lyrics have, hides the counter and the link button, but the
  // limit still holds through maxLength.
  const { hint, maxToken, isCopyLink, subtitle } = profile;
  const words = wordsOf(profile);
  const topic = useStore(flow.store, (state) => state.topic);
  const isHeld = useStore(flow.store, (state) => !state.ready || isPending(state));
  const isWaiting = useWaiting(flow);
  // The input is locked for both reasons, while the main button is told only of isHeld and gets
  // the flow itself beside it. The counter turns to the error tone at the limit, not past it: with
  // 500 allowed, maxLength stops the input at 500 / 500.
  const isLocked = isHeld || isWaiting;
  // What was pasted may have lost its end.
  const isFull = topic.length >= maxToken;
  const [isLinkOpen, setLinkOpen] = useState(false);
  return (
    <>
      <Field
        label={words.input}
        placeholder={hint}
        value={topic}
        maxLength={maxToken}
        editable={!isLocked}
        multiline
        style={styles.field}
        onChangeText={flow.edit}
      />
      {subtitle !== "" && (
        <View style={styles.under}>
          {isCopyLink && (
            <HeaderButton
              title="♧ 粘贴链接"
              label="粘贴链接"
              disabled={isLocked}
              onPress={() => setLinkOpen(true)}
            />
          )}
          <Text kind="note" tone={isFull ? "error" : "muted"} style={styles.count}>
            {topic.length} / {maxToken}
          </Text>
        </View>
      )}
      <MainButton flow={flow} title={words.action} disabled={isHeld} onPress={flow.getQuote} />
      {isCopyLink && <LinkSheet visible={isLinkOpen} onClose={() => setLinkOpen(false)} />}
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14, paddingTop: 12, paddingHorizontal: 16 },
  subtitle: { textAlign: "center" },
  field: { minHeight: 180, padding: 16, borderRadius: 18 },
  under: { minHeight: 24, flexDirection: "row", alignItems: "center" },
  count: { flex: 1, textAlign: "right" },
});
