import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isVideoEntry } from "@/films/videoEntry";
import { BusyLine } from "@/paid/BusyLine";
import { MainButton } from "@/paid/MainButton";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { VideoHeader } from "../page/VideoHeader";
import { orlimVideoProfile } from "../profiles/orlimVideoProfiles";
import { GenericVideoForm } from "./GenericVideoForm";
import { OrlimTextVideoForm } from "./OrlimTextVideoForm";
import { PendingVideo } from "./PendingVideo";
import type { OpenedVideo } from "./records/recordsStore";
import { VideoRecords } from "./records/VideoRecords";
import { VideoQuoteSheet } from "./VideoQuoteSheet";
import { VideoScript } from "./VideoScript";
import { createVideoFlow, type VideoFlow } from "./videoFlow";
import type { VideoScope } from "./videoStores";

interface VideoGenerationScreenProps extends Omit<VideoScope, "profileId">, OpenedVideo {
  /** The tool; films of every kind are made on a page without one. */
  profileId?: number;
  /** Where the page leads back to, for one that was opened to see to a film. */
  historyReturnLabel?: string;
  onBack(): void;
  onBilling(): void;
}

const rules = {
  text: "生成前按当前模型和参数核对Tarvo算力报价，确认后才提交。",
};

/** A film from a sentence, from pictures or after a template. */
export function VideoGenerationScreen(props: VideoGenerationScreenProps) {
  const { onBack, onBilling, historyReturnLabel = "返回消息" } = props;
  const profileId = isVideoEntry(props.profileId) ? props.profileId : undefined;
  const flow = useFlow(() => createVideoFlow({ ...props, profileId }));
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const isForFilm = flow.records.getInitialState().isShown;
  const header = (
    <VideoHeader
      title={orlimVideoProfile(profileId)?.title ?? "AI视频生成"}
      backLabel={isForFilm ? historyReturnLabel : "返回首页"}
      onBack={onBack}
    >
      <HeaderButton title="创作记录" onPress={flow.openHistory} />
    </VideoHeader>
  );
  return (
    <Page header={header} foot={<Foot flow={flow} onBilling={onBilling} />}>
      {isPending && <PendingVideo flow={flow} />}
      {!isPending && profileId && <OrlimTextVideoForm flow={flow} profileId={profileId} />}
      {!isPending && !profileId && <GenericVideoForm flow={flow} />}
      <VideoQuoteSheet flow={flow} />
      <VideoRecords flow={flow} />
      {profileId && <VideoScript flow={flow} profileId={profileId} />}
    </Page>
  );
}

/** What went wrong last, and the button that asks for the price. */
function Foot({ flow, onBilling }: { flow: VideoFlow; onBilling(): void }) {
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const isBlank = useStore(flow.store, ({ form }) => form.prompt.trim() === "");
  const notice = <ToolNotice flow={flow} />;
  if (flow.profileId && !isPending) {
    return (
      <ToolFoot
        flow={flow}
        notice={notice}
        title="生成视频"
        rules={rules}
        disabled={isBlank}
        onGenerate={flow.generate}
        onBilling={onBilling}
      />
    );
  }
  return (
    <View style={styles.foot}>
      {notice}
      <BusyLine flow={flow} />
      {!isPending && (
        <MainButton flow={flow} title="核对生成报价" disabled={isBlank} onPress={flow.generate} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
});
