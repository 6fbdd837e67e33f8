import { StyleSheet, View } from "react-native";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { radii, spaces, useTheme } from "@/ui/theme";
import { matrixPlatformNames } from "./matrixPlatforms";
import { type MatrixItem, type MatrixTask, matrixItemStates, matrixStates } from "./matrixTask";

interface TaskDetailProps {
  task: Pick<MatrixTask, "title" | "message" | "stopRequested" | "items"> & {
    status: MatrixTask["status"];
  };
  busy: boolean;
  onQuery(): void;
  onStop(): void;
}

/** How a publishing stands, video by video. */
export function TaskDetail({ task, busy, onQuery, onStop }: TaskDetailProps) {
  const { title, status, message, stopRequested, items } = task;
  return (
    <View style={styles.column}>
      <View>
        <Text kind="section">{matrixStates[status]}</Text>
        {title !== "" && <Text kind="small">{title}</Text>}
      </View>
      {message !== "" && <Text kind="small">{message}</Text>}
      {stopRequested && (
        <Text kind="note">
          已停止后续领取；已提交的平台内容请在原平台核对，停止不会撤回已受理内容。
        </Text>
      )}
      {items.map((item, place) => (
        <Item key={item.id} item={item} place={place} />
      ))}
      {items.some((item) => item.status === "accepted") && (
        <Text kind="note">
          已受理表示平台返回了接收回执。内容是否公开、审核是否通过，以平台显示为准。
        </Text>
      )}
      <Button kind="link" title="核对原任务" disabled={busy} onPress={onQuery} />
      {!stopRequested && status !== "accepted" && (
        <Button kind="link" title="停止后续发布" disabled={busy} onPress={onStop} />
      )}
    </View>
  );
}

const deliveries = { immediate: "", scheduled: " · 定时内容", draft: " · 平台草稿" };

function Item({ item, place }: { item: MatrixItem; place: number }) {
  const { surface } = useTheme();
  const { accountId, platform, status, message, receiptAt, delivery = "immediate" } = item;
  return (
    <View style={[styles.item, { backgroundColor: surface }]}>
      <View style={styles.heading}>
        <Text kind="entry">视频 {place + 1}</Text>
        <Text kind="small" tone={status === "accepted" ? "link" : "muted"}>
          {matrixItemStates[status]}
        </Text>
      </View>
      <Text kind="note">
        账号 {accountId} · {matrixPlatformNames[platform]}
      </Text>
      {message !== "" && <Text kind="small">{message}</Text>}
      {receiptAt !== undefined && (
        <Text kind="note">
          受理于 {timeText(receiptAt)}
          {deliveries[delivery]}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.medium },
  item: { gap: 4, padding: spaces.large, borderRadius: radii.card },
  heading: { flexDirection: "row", justifyContent: "space-between" },
});
