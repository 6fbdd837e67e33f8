/*
 * Draws one work as a touchable row: a tile, then title, kind with state, date and, where it
 * applies, a line that leads back. Status and media kind decide what fills the tile. The row holds
 * no state and makes no choice about where a press leads; it hands the work to onPress, and the
 * list decides.
 */
import { memo } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { PlayMark } from "@/ui/PlayMark";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { SoundCover } from "../SoundCover";
import { WorkCover } from "../WorkCover";
import { isOpenWork, type WorkRecord, workKindLabel, workState } from "../workRecords";

/**
 * These are compared by identity between draws, so a changed work has to arrive as a new object. A
 * record altered in place could leave the old row standing.
 */
interface WorkRowProps {
  accountId: string;
  work: WorkRecord;
  /** It isn't finished, but leads back to where it is made. */
  leadsBack: boolean;
  onPress(work: WorkRecord): void;
}

/**
 * Films have no entry because their records carry no mediaKind; the tile falls back to "video" for
 * them, and the play mark is tied to the same absence.
 */
const icons = { audio: "microphone", image: "file" };

/** One of perhaps thousands: it draws anew only when something about it has changed. */
export const WorkRow = memo(function WorkRow(props: WorkRowProps) {
  const { accountId, work, leadsBack, onPress } = props;
  const { status, mediaKind, createdAt } = work;
  const { surface, raised, body, primary } = useTheme();
  const kind = workKindLabel(work);
  // An empty name counts as none, so the kind stands in for it.
  const title = work.name || kind;
  const isDone = status === "completed";
  // Sound waves need a finished sound. A failed one gets the microphone icon instead, and no
  // cover.
  const isSound = isDone && mediaKind === "audio";
  // A row can be pressed when the work is completed or leads back; a failed work with neither
  // stays disabled. In the tile WorkCover comes after the icon and the play mark after the cover,
  // so that later ones are painted on top where they overlap.
  return (
    <Touch
      label={leadsBack ? `查看原创作记录 ${work.name || work.model}` : title}
      disabled={!isDone && !leadsBack}
      faded={false}
      style={[styles.row, { backgroundColor: surface }]}
      onPress={() => onPress(work)}
    >
      <View style={[styles.tile, { backgroundColor: raised }]}>
        {isOpenWork(work) && <ActivityIndicator color={primary} />}
        {!isOpenWork(work) && !isSound && (
          <UIIcon name={mediaKind ? icons[mediaKind] : "video"} size={24} color={body} />
        )}
        {isSound && <SoundCover work={work} width={54} tones={9} />}
        {isDone && !isSound && <WorkCover accountId={accountId} work={work} />}
        {isDone && mediaKind === undefined && (
          <View style={styles.play}>
            <PlayMark size={9} />
          </View>
        )}
      </View>
      <View style={styles.texts}>
        <Text kind="entry" numberOfLines={2}>
          {title}
        </Text>
        <Text kind="note" numberOfLines={2} tone={status === "failed" ? "error" : "muted"}>
          {kind} · {workState(work)}
        </Text>
        <Text kind="tiny">{new Date(createdAt).toLocaleDateString("zh-CN")}</Text>
        {leadsBack && (
          <Text kind="note" tone="link">
            查看原创作记录 ›
          </Text>
        )}
      </View>
    </Touch>
  );
});

/**
 * The tile clips its cover to the rounded corners. A sound cover 54 wide leaves 9 on either side
 * of the 72. With minWidth 0 the texts can shrink beside the tile, so long titles wrap instead of
 * pushing the row wider.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    marginHorizontal: 16,
    marginBottom: 8,
    padding: 10,
    borderRadius: radii.card,
  },
  tile: {
    width: 72,
    height: 72,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.control,
    overflow: "hidden",
  },
  play: {
    position: "absolute",
    right: 5,
    bottom: 5,
    width: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    backgroundColor: veils.dark,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
