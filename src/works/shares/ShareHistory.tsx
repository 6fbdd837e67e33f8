import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import type { WorkShareFlow } from "./workShareFlow";
import type { CreatedShare } from "./workShareRecords";

/** The links of the team that can still be opened or prolonged. */
export function ShareHistory({ flow }: { flow: WorkShareFlow }) {
  const { rows, isRead, hasMore } = useStore(flow.list);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  return (
    <>
      <View style={styles.heading}>
        <Text kind="section">我的分享</Text>
        <HeaderButton title="刷新记录" disabled={busy} onPress={flow.loadList} />
      </View>
      <Group>
        {rows.map((share) => (
          <Row
            key={share.id}
            title={share.name}
            note={`${share.videoCount} 条成片 · ${endOf(share)}`}
            value="查看"
            onPress={() => flow.view(share)}
          />
        ))}
      </Group>
      {isRead && rows.length === 0 && (
        <Text tone="muted" style={styles.empty}>
          还没有成片分享
        </Text>
      )}
      {hasMore && (
        <Button kind="link" title="加载更多分享" disabled={busy} onPress={flow.moreShares} />
      )}
    </>
  );
}

function endOf({ expired, expiresAt }: CreatedShare): string {
  if (expired) return "已过期";
  return expiresAt === 0 ? "长期有效" : `${new Date(expiresAt).toLocaleDateString("zh-CN")} 到期`;
}

const styles = StyleSheet.create({
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  empty: { paddingVertical: 48, textAlign: "center" },
});
