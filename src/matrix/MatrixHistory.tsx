import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { timeText } from "@/core/timeText";
import type { RelayPlace } from "@/desktop/relay/relayRecords";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { HeaderButton } from "@/ui/HeaderButton";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { createMatrixHistory, type MatrixHistoryFlow } from "./historyFlow";
import { MatrixTaskControls } from "./MatrixTaskControls";
import { type MatrixTask, matrixStates } from "./matrixTask";
import { TaskDetail } from "./TaskDetail";

interface MatrixHistoryProps extends RelayPlace {
  onBack(): void;
}

/** What the team has published, and each of it with what can still be done. */
export function MatrixHistory({ onBack, ...place }: MatrixHistoryProps) {
  const flow = useFlow(() => createMatrixHistory(place));
  const { rows, isRead, hasMore } = useStore(flow.list);
  const { task } = useStore(flow.opened);
  const busy = useStore(flow.steps.state, isUserBusy);
  const error = useStore(flow.steps.state, (state) => state.error);
  return (
    <ListOverlay<MatrixTask>
      visible
      title={task ? "原发布任务" : "发布记录"}
      backLabel={task ? "返回发布记录" : "返回配置"}
      onBack={() => !busy && !flow.back() && onBack()}
      corner={
        !task && (
          <HeaderButton
            title="刷新"
            label="刷新记录"
            disabled={busy}
            onPress={() => void flow.reload()}
          />
        )
      }
      opened={task && <Opened flow={flow} task={task} accountId={place.accountId} />}
      top={<StepError steps={flow.steps} />}
      entries={rows}
      keyOf={({ requestId }) => requestId}
      show={(row) => (
        <Row
          title={row.title}
          note={row.notSubmitted ? undefined : timeText(row.createdAt)}
          value={matrixStates[row.status]}
          disabled={busy}
          onPress={() => void flow.read(row)}
        />
      )}
      empty={
        isRead ? (
          <EmptyList text="还没有发布记录" width={76} height={76} />
        ) : error ? undefined : (
          <BusySign />
        )
      }
      end={
        hasMore ? (
          <Button kind="link" title="加载更多" disabled={busy} onPress={() => void flow.more()} />
        ) : undefined
      }
    />
  );
}

interface OpenedProps {
  flow: MatrixHistoryFlow;
  task: MatrixTask;
  accountId: string;
}

function Opened({ flow, task, accountId }: OpenedProps) {
  const busy = useStore(flow.steps.state, isUserBusy);
  return (
    <View style={styles.opened}>
      <StepError steps={flow.steps} />
      <TaskDetail
        task={task}
        busy={busy}
        onQuery={() => void flow.read(task)}
        onStop={() => void flow.stop(task)}
      />
      <MatrixTaskControls accountId={accountId} task={task} onTask={flow.show} />
    </View>
  );
}

const styles = StyleSheet.create({
  opened: { gap: spaces.medium, paddingHorizontal: spaces.large },
});
