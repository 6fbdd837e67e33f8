/*
 * Lists the earlier creations of the chosen project and shows one of them in detail on the same
 * overlay. The rows come from the flow's paged list, while the flow's store says whether the
 * overlay is visible and which task is opened. Tapping a row puts its task into the store; going
 * back first clears that task and only then closes the sheet.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { HeaderButton } from "@/ui/HeaderButton";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { ReferenceTaskView } from "./ReferenceTaskView";
import type { ReferenceFlow } from "./referenceFlow";
import { type ReferenceTask, referenceStatus } from "./referenceRecords";

/** What the user has had kept in the project before, and what became of it. */
export function ReferenceHistory({ flow }: { flow: ReferenceFlow }) {
  // The opened task alone decides between list and detail: it changes the title, the way back and
  // whether the corner button is there. Calling flow.look without a task sets it to undefined,
  // which leads back to the list.
  const { sheet, opened } = useStore(flow.store);
  // No rows can mean two things, and isRead tells them apart. Only a list that was read may be
  // called empty; before that a busy sign stands there, or nothing if there is an error, since
  // StepError above the list already tells it.
  const { rows, isRead, hasMore } = useStore(flow.history);
  const busy = useStore(flow.steps.state, isUserBusy);
  const error = useStore(flow.steps.state, (state) => state.error);
  return (
    <ListOverlay<ReferenceTask>
      visible={sheet === "history"}
      title={opened ? "形象任务详情" : "创建记录"}
      backLabel={opened ? "返回创建记录" : "返回形象克隆"}
      onBack={() => (opened ? flow.look() : flow.closeSheet())}
      corner={
        !opened && (
          <HeaderButton
            title="更新"
            label="更新创建记录"
            disabled={busy}
            onPress={flow.readHistory}
          />
        )
      }
      opened={
        opened && (
          <View style={styles.opened}>
            <StepError steps={flow.steps} />
            <Text kind="title">{nameOf(opened)}</Text>
            <ReferenceTaskView flow={flow} task={opened} />
          </View>
        )
      }
      top={<StepError steps={flow.steps} />}
      entries={rows}
      keyOf={({ requestId }) => requestId}
      show={(task) => (
        <Row
          title={nameOf(task)}
          label={`查看形象任务${nameOf(task)}`}
          value={referenceStatus(task.status)}
          disabled={busy}
          onPress={() => flow.look(task)}
        />
      )}
      empty={
        isRead ? (
          <EmptyList text="当前项目暂无本人的形象创建记录。" width={76} height={76} />
        ) : error ? undefined : (
          <BusySign />
        )
      }
      end={
        hasMore ? (
          <Button kind="link" title="更多创建记录" disabled={busy} onPress={flow.readMore} />
        ) : undefined
      }
    />
  );
}

/**
 * The default stands in only for an undefined name; an empty string would be shown as it is.
 */
const nameOf = ({ name = "参考形象" }: ReferenceTask) => name;

const styles = StyleSheet.create({
  opened: { gap: spaces.medium, paddingHorizontal: spaces.large },
});
