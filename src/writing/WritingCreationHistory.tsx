import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { HideBar } from "@/paid/records/HideBar";
import { recordWords } from "@/paid/toolWords";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { WrittenText } from "./WrittenText";
import { createWritingHistory, type WritingHistory } from "./writingHistory";
import type { WritingScope } from "./writingRequest";
import { type WritingResult, writingProfile } from "./writingTask";

interface WritingCreationHistoryProps extends WritingScope {
  visible: boolean;
  onClose(): void;
}

/** What was written with a tool. Each opening reads it anew. */
export function WritingCreationHistory({ visible, ...props }: WritingCreationHistoryProps) {
  const [openings, setOpenings] = useState({ visible: false, count: 0 });
  if (visible !== openings.visible)
    setOpenings({ visible, count: openings.count + Number(visible) });
  if (openings.count === 0) return null;
  return <Records key={openings.count} visible={visible} {...props} />;
}

const words = {
  ...recordWords("文字"),
  hide: { title: "删除", label: "删除选中记录" },
  question: {
    ...recordWords("文字").question,
    note: "已保存的脚本草稿和算力账单会保留。",
  },
};
const outcomes = { completed: "已完成", failed: "未完成", unconfirmed: "待核对" };

function Records({ visible, onClose, ...scope }: WritingCreationHistoryProps) {
  const history = useFlow(() => createWritingHistory(scope));
  const { title } = writingProfile(scope.profileId);
  const rows = useStore(history.store, (state) => state.rows);
  const [openId, setOpenId] = useState<string>();
  /** The ids of the chosen rows; none while nothing is to be chosen. */
  const [chosen, choose] = useState<string[]>();

  function press(row: WritingResult) {
    const { requestId } = row;
    if (!chosen) {
      setOpenId(requestId);
      history.read(row);
    } else if (chosen.includes(requestId)) choose(chosen.filter((id) => id !== requestId));
    else choose([...chosen, requestId]);
  }

  return (
    <>
      <ListOverlay
        visible={visible}
        title={scope.profileId === 317 ? "创作记录" : "生成记录"}
        backLabel="返回文字创作"
        onBack={onClose}
        corner={
          <HeaderButton
            title={chosen ? "× 取消" : "管理"}
            label={chosen ? "取消记录管理" : "管理生成记录"}
            onPress={() => choose(chosen ? undefined : [])}
          />
        }
        entries={rows}
        keyOf={({ requestId }) => requestId}
        show={(row) => (
          <Row
            title={row.topic}
            label={`文字记录 ${row.requestId}`}
            note={`${outcomes[row.status]} · ${title}`}
            isTicked
            selected={chosen?.includes(row.requestId)}
            onPress={() => press(row)}
          />
        )}
        empty={<Nothing history={history} />}
        end={rows.length > 0 ? <End history={history} /> : undefined}
        foot={
          chosen && (
            <View style={styles.end}>
              <HideBar
                flow={history}
                words={words}
                chosen={chosen}
                onDone={() => choose(undefined)}
              />
            </View>
          )
        }
        onNearEnd={history.more}
      />
      <WrittenText
        history={history}
        title={title}
        row={rows.find(({ requestId }) => requestId === openId)}
        onClose={() => setOpenId(undefined)}
      />
    </>
  );
}

function Nothing({ history }: { history: WritingHistory }) {
  const isRead = useStore(history.store, (state) => state.isRead);
  const { busy, error } = useStore(history.steps.state);
  const { muted } = useTheme();
  if (busy || !(isRead || error)) {
    return (
      <View style={styles.nothing}>
        <ActivityIndicator color={muted} />
        <Text kind="small" tone="muted" style={styles.reading}>
          正在读取记录…
        </Text>
      </View>
    );
  }
  return (
    <View style={styles.nothing}>
      <EmptyList text={error || "暂无内容"} width={76} height={76} />
      {error !== "" && <Button title="重试读取文字记录" onPress={history.reload} />}
    </View>
  );
}

function End({ history }: { history: WritingHistory }) {
  const { busy, error } = useStore(history.steps.state);
  const { muted } = useTheme();
  return (
    <View style={styles.end}>
      {busy && <ActivityIndicator color={muted} />}
      <Notice text={error} />
    </View>
  );
}

const styles = StyleSheet.create({
  nothing: { flex: 1, minHeight: 360, justifyContent: "center", gap: 12, padding: 16 },
  reading: { textAlign: "center" },
  end: { gap: 12, padding: 16 },
});
