import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { MusicPlayback } from "@/library/MusicPlayback";
import { isMoving } from "@/paid/taskStates";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { type MusicPlan, styleNames } from "./musicPlan";
import type { MusicTask } from "./musicTask";

interface MusicResultProps {
  accountId: string;
  /** None before the service was heard. */
  task?: MusicTask;
  /** What was ordered. One that was closed early may have none. */
  plan?: MusicPlan;
}

const savings = {
  pending: "完整音乐已生成，正在核对保存结果",
  ready: "",
  removed: "原音乐素材已移除",
};

/** An order and what came of it: the music, its words and what it cost. */
export function MusicResult({ accountId, task, plan }: MusicResultProps) {
  const { muted } = useTheme();
  if (!task) return plan && <Order plan={plan} prompt={plan.original.userPrompt} />;
  const { archive, creditLedger, words } = task;
  const { settled, reserved, refunded } = creditLedger;
  const lyrics = words || plan?.providerBody.input.lyrics;
  const file = archive?.file;
  // Short ones are the title as well, and finished lyrics stand below.
  const told = [plan?.title, file && lyrics];
  const prompt = plan?.original.userPrompt;
  return (
    <View style={styles.column}>
      {plan && <Order plan={plan} prompt={told.includes(prompt) ? undefined : prompt} />}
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

function Order({ plan, prompt }: { plan: MusicPlan; prompt?: string }) {
  return (
    <View style={styles.order}>
      <Text kind="note">{styleNames(plan)}</Text>
      {prompt && <Text numberOfLines={2}>{prompt}</Text>}
    </View>
  );
}

const linesAtFirst = 6;

/** Folded at first: what can be done with the music stands below. */
function Lyrics({ text }: { text: string }) {
  const [isUnfolded, setUnfolded] = useState(false);
  const canFold = text.split("\n").length > linesAtFirst;
  return (
    <View>
      <Text selectable numberOfLines={canFold && !isUnfolded ? linesAtFirst : undefined}>
        {text}
      </Text>
      {canFold && (
        <Button
          kind="link"
          title={isUnfolded ? "收起歌词" : "展开全部歌词"}
          onPress={() => setUnfolded(!isUnfolded)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 12 }, order: { gap: 6 } });
