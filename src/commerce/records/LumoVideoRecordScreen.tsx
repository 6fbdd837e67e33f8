/*
 * Shows one film that was ordered earlier and lets the user query it, save it or go on to the
 * next. The record flow owns the task and the error. The page subscribes to both and hands the
 * flow's methods to the task view as its buttons. The title and the request number come from the
 * task the page was opened with, which is sound because the flow refuses a reading whose entry has
 * changed.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useWaiting } from "@/paid/toolControls";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import { commerce, Themed } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { configurationOf, lumoTemplates } from "../catalog/lumoCatalog";
import type { LumoVideoEntry } from "../lumoVideoEntry";
import { LumoVideoTask } from "./LumoVideoTask";
import { createRecordFlow, type RecordScope } from "./recordFlow";

interface LumoVideoRecordScreenProps extends RecordScope {
  onBack(): void;
  /** Leads to where another film like it is made. */
  onContinue(): void;
}

/**
 * The template's name goes before that of its tool: an entry with tool 11 and template 212 is
 * titled after 212. A missing entry, or a number that the catalog doesn't list, ends in the
 * general title.
 */
function titleOf({ toolId, templateId }: Partial<LumoVideoEntry> = {}): string {
  const source =
    templateId === undefined
      ? configurationOf(toolId ?? 0)?.tool
      : lumoTemplates.find(({ id }) => id === templateId);
  return source?.name ?? "原视频记录";
}

/** The page of one selling film, for whoever comes from a work or a message. */
export function LumoVideoRecordScreen(props: LumoVideoRecordScreenProps) {
  const { accountId, initialTask, onBack, onContinue } = props;
  const flow = useFlow(() => createRecordFlow(props));
  const task = useStore(flow.store, (state) => state.task);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  return (
    <Themed value={commerce}>
      <Page
        title={titleOf(initialTask.lumoEntry)}
        backLabel="返回作品"
        onBack={onBack}
        foot={
          <View style={styles.foot}>
            <BusyLine flow={flow} />
            <Notice text={error} />
          </View>
        }
      >
        <View style={styles.task}>
          <LumoVideoTask
            accountId={accountId}
            task={task}
            receiptRequestId={initialTask.requestId}
            busy={isWaiting}
            queryUnavailable={error !== ""}
            onQuery={flow.query}
            onArchive={flow.archive}
            onNext={async () => {
              // Leaving clears the pending receipt of this request first. If that doesn't succeed
              // the user stays here, where the error is shown in the foot.
              if (await flow.leave()) onContinue();
            }}
          />
        </View>
      </Page>
    </Themed>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, marginHorizontal: 14, marginBottom: 12 },
  task: { paddingHorizontal: 14 },
});
