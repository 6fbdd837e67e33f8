import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { VideoTask } from "@/films/videoTask";
import { BusyLine } from "@/paid/BusyLine";
import { RecordList } from "@/paid/records/RecordList";
import { type RecordsView, useFreshRows } from "@/paid/records/useRecords";
import { timeOf } from "@/paid/TaskCard";
import { useWaiting } from "@/paid/toolControls";
import { recordWords } from "@/paid/toolWords";
import { Notice } from "@/ui/Notice";
import { PendingFilm } from "../page/PendingFilm";
import { RecordCover } from "../page/RecordCover";
import { ReferenceRecord } from "./ReferenceRecord";
import type { ReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

const words = { ...recordWords("参考视频"), backLabel: "返回创作页面" };
const outcomes: Partial<Record<VideoTask["status"], string>> = {
  completed: "已完成",
  cancelled: "已关闭",
};

const outcomeOf = ({ status, message }: VideoTask) =>
  status === "failed" ? message || "生成失败" : (outcomes[status] ?? "待核对");

/** The films that were made with the tool: the pending one, all others, or one of them. */
export function ReferenceRecords({ flow, view }: { flow: ReferenceFlow; view: RecordsView }) {
  const [openedId, setOpened] = useState<string>();
  const opened = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === openedId),
  );
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  useFreshRows(flow, view.isShown);
  const { accountId, profileId, updateHistory } = flow;
  const { title } = referenceProfile(profileId);
  const retry = { title: "重试读取参考视频记录", disabled, onPress: flow.refreshHistory };
  return (
    <RecordList
      flow={flow}
      words={words}
      visible={view.isShown}
      title={opened ? title : words.title}
      backLabel={opened ? words.back : words.backLabel}
      onBack={opened ? () => setOpened(undefined) : view.close}
      foot={
        !opened && (
          <View style={styles.foot}>
            <BusyLine flow={flow} />
            <Notice text={error} action={view.isPending ? undefined : retry} />
          </View>
        )
      }
      opened={
        opened && (
          <ReferenceRecord
            accountId={accountId}
            profileId={profileId}
            original={opened}
            onUpdated={updateHistory}
          />
        )
      }
      pending={
        <PendingFilm flow={flow} resend="按原编号提交参考视频" onArchive={flow.saveOriginal} />
      }
      describe={(task) => ({
        title: task.input?.prompt ?? title,
        note: `${task.template?.title ?? title} · ${outcomeOf(task)}\n${timeOf(task)}`,
      })}
      cover={(task) => <RecordCover accountId={accountId} task={task} />}
      onPress={({ requestId }) => setOpened(requestId)}
    />
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, marginHorizontal: 12, marginBottom: 12 },
});
