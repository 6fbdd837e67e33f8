/*
 * Draws one work as a card for the messages: a picture area on top, then title, state and the time
 * of its last change. The picture area shows a spinner, an icon or a cover, depending on status
 * and media kind. A press hands the work to onPress whatever its state, so failed and running
 * works can be opened from here too.
 */
import { memo } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { CornerMark } from "@/ui/CornerMark";
import { caption, veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { SoundCover } from "../SoundCover";
import { WorkCover } from "../WorkCover";
import { isOpenWork, type WorkRecord, workState } from "../workRecords";

interface MessageCardProps {
  accountId: string;
  work: WorkRecord;
  onPress(work: WorkRecord): void;
}

/**
 * Keyed by media kind, with "video" added for records that name none.
 */
const kinds = {
  image: { icon: "layers", tag: "图片" },
  audio: { icon: "microphone", tag: "音频" },
  video: { icon: "film", tag: "视频" },
};

/** What became of one order. */
export const MessageCard = memo(function MessageCard(props: MessageCardProps) {
  const { accountId, work, onPress } = props;
  // The order matters: updatedAt falls back to createdAt, which must be taken out before it. A
  // work never updated thus shows when it was made.
  const { status, mediaKind = "video", createdAt, updatedAt = createdAt } = work;
  const { surface, raised, muted, primary } = useTheme();
  const { icon, tag } = kinds[mediaKind];
  const title = work.name || work.model;
  const state = workState(work);
  const isDone = status === "completed";
  // Only a finished sound has waves to draw; until then its icon or the spinner is shown.
  const isSound = isDone && mediaKind === "audio";
  // The label joins title and state, so a screen reader tells the outcome too. The corner mark
  // holds an icon for pictures only; for other kinds its child is false, which draws nothing. The
  // tag comes last, to lie over the cover.
  return (
    <Touch
      label={`任务消息 ${title} ${state}`}
      style={[styles.card, { backgroundColor: surface }]}
      onPress={() => onPress(work)}
    >
      <View style={[styles.picture, { backgroundColor: raised }]}>
        {isOpenWork(work) && <ActivityIndicator color={primary} />}
        {!isOpenWork(work) && !isSound && <UIIcon name={icon} size={30} color={muted} />}
        {isSound && <SoundCover work={work} width={120} tones={17} />}
        {isDone && !isSound && <WorkCover accountId={accountId} work={work} />}
        {isDone && (
          <CornerMark>
            {mediaKind === "image" && <UIIcon name="expand" size={12} color={caption.ink} />}
          </CornerMark>
        )}
        <Text kind="tiny" style={styles.tag}>
          {tag}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text kind="small" tone="ink" numberOfLines={2}>
          {title}
        </Text>
        <Text kind="note" numberOfLines={1} tone={status === "failed" ? "error" : "muted"}>
          {state}
        </Text>
        <Text kind="tiny" numberOfLines={1}>
          {new Date(updatedAt).toLocaleString("zh-CN")}
        </Text>
      </View>
    </Touch>
  );
});

/**
 * Clipping on the card rounds the cover's upper corners. The tag needs its own clipping for its
 * background to follow the radius.
 */
const styles = StyleSheet.create({
  card: { borderRadius: radii.card, overflow: "hidden" },
  picture: { height: 150, alignItems: "center", justifyContent: "center" },
  tag: {
    position: "absolute",
    left: 8,
    bottom: 8,
    paddingHorizontal: 7,
    borderRadius: 8,
    overflow: "hidden",
    color: caption.ink,
    backgroundColor: veils.dark,
  },
  // Cards side by side are equally tall, however long their titles are.
  texts: { height: 100, gap: 2, padding: 10 },
});
