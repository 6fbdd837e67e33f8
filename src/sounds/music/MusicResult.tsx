import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { MusicPlayback } from "@/library/MusicPlayback";
import { isMoving } from "@/paid/taskStates";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import type { MusicTask } from "./musicTask";

interface MusicResultProps {
  accountId: string;
  /** None before the service was heard. */
  task?: MusicTask;
}

const savings = {
  pending: "完整音乐已生成，正在核对保存结果",
  ready: "",
  removed: "原音乐素材已移除",
};

/** What came of an order: the music, its words and what it cost. */
export function MusicResult({ accountId, task }: MusicResultProps) {
  const { muted } = useTheme();
  if (!task) return null;
  const { archive, creditLedger, plan, words } = task;
  const { settled, reserved, refunded } = creditLedger;
  const lyrics = words || plan?.providerBody.input.lyrics;
  const file = archive?.file;
  return (
    <View style={styles.column}>
      {isMoving(task) && <ActivityIndicator color={muted} />}
      {archive && savings[archive.status] !== "" && <Text>{savings[archive.status]}</Text>}
      {file && (
        <>
          <MusicPlayback accountId={accountId} file={file} />
          <MediaSaveActions accountId={accountId} file={file} />
        </>
      )}
      {file && lyrics && <Lyrics text={lyrics} />}
      <Text kind="note">
        已结算 {settled} 普通算力 · 待核对 {reserved} · 已退回 {refunded}
      </Text>
    </View>
  );
}

/** Folded at first: what can be done with the music stands below. */
function Lyrics({ text }: { text: string }) {
  const [isUnfolded, setUnfolded] = useState(false);
  return (
    <View>
      <Text selectable numberOfLines={isUnfolded ? undefined : 6}>
        {text}
      </Text>
      <Button
        kind="link"
        title={isUnfolded ? "收起歌词" : "展开全部歌词"}
        onPress={() => setUnfolded(!isUnfolded)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 12 } });
