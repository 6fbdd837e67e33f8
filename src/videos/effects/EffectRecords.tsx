import { useState } from "react";
import { View } from "react-native";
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
import { VideoTaskView } from "../page/VideoTaskView";
import type { EffectFlow } from "./effectFlow";
import { effectTool, findEffect } from "./effectTools";
import { outcomeOf } from "./outcomeOf";

const words = {
  ...recordWords("生成"),
  title: "创作记录",
  backLabel: "返回创作页面",
};

/** The films that were made with the tool: the pending one, all others, or one of them. */
export function EffectRecords({ flow, view }: { flow: EffectFlow; view: RecordsView }) {
  const { accountId, profileId, queryHistory } = flow;
  const [openedId, setOpened] = useState<string>();
  const opened = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === openedId),
  );
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  useFreshRows(flow, view.isShown);
  const nameOf = ({ input }: VideoTask) =>
    findEffect(input?.references?.at(-1)?.fileId ?? 0, profileId)?.title ??
    effectTool(profileId).title;
  const retry = { title: "重试读取生成记录", disabled, onPress: flow.refreshHistory };
  return (
    <RecordList
      flow={flow}
      words={words}
      visible={view.isShown}
      title={opened ? nameOf(opened) : words.title}
      backLabel={opened ? words.back : words.backLabel}
      onBack={opened ? () => setOpened(undefined) : view.close}
      foot={
        <View style={{ gap: 8, marginHorizontal: 12, marginBottom: 12 }}>
          {!opened && <BusyLine flow={flow} />}
          <Notice text={error} action={view.isPending || opened ? undefined : retry} />
        </View>
      }
      opened={
        opened && (
          <VideoTaskView
            accountId={accountId}
            task={opened}
            busy={disabled}
            onQuery={() => queryHistory(opened)}
            onArchive={() => queryHistory(opened, true)}
          />
        )
      }
      pending={<PendingFilm flow={flow} onArchive={flow.retryArchive} />}
      describe={(task) => ({ title: nameOf(task), note: `${outcomeOf(task)} · ${timeOf(task)}` })}
      cover={(task) => <RecordCover accountId={accountId} task={task} />}
      onPress={({ requestId }) => setOpened(requestId)}
    />
  );
}
