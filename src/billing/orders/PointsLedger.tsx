/*
 * Lists the movements of one kind of points, with tabs to switch the kind and a button that asks
 * for further rows. Nothing is kept in the component: the chosen kind comes from the flow's store,
 * the rows from its ledger store, and the busy flag and error from its steps. Presses go back into
 * the flow, and the screen redraws once those stores change.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Choice } from "@/ui/Choices";
import { Notice } from "@/ui/Notice";
import { ListPage } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import type { BillingFlow } from "../billingFlow";
import type { PointsLedgerRow } from "../billingRecords";
import { pointsText } from "../priceText";
import { SectionTop } from "../SectionTop";

/**
 * The bucket ids are passed to flow.chooseBucket and compared with the store's choice, so `as
 * const` keeps them as literal types instead of plain strings.
 */
const buckets = [
  { bucket: "basic", title: "普通算力" },
  { bucket: "aigc", title: "AIGC 算力" },
] as const;

/** Where the team's points came from and went, one kind at a time. */
export function PointsLedger({ flow }: { flow: BillingFlow }) {
  const { bucket: chosen, isOwnLedger } = useStore(flow.store);
  const { rows, isRead, hasMore } = useStore(flow.ledger);
  const { busy, error } = useStore(flow.steps.state);
  // Needs a finished read, no rows, no running step and no error. Without the last three checks a
  // reload or a failed read could pass for a ledger with no movements.
  const isEmpty = isRead && rows.length === 0 && !busy && error === "";
  return (
    <ListPage
      entries={rows}
      keyOf={({ id }) => String(id)}
      show={(row) => <Movement row={row} />}
      top={
        <View style={styles.top}>
          <SectionTop flow={flow} />
          <View style={styles.buckets}>
            {buckets.map(({ bucket, title }) => (
              <Choice
                key={bucket}
                role="tab"
                title={title}
                isChosen={bucket === chosen}
                disabled={busy}
                style={styles.bucket}
                onPress={() => flow.chooseBucket(bucket)}
              />
            ))}
          </View>
          <Notice kind="info" text={isOwnLedger ? "当前显示本人在此团队的算力明细" : ""} />
          {isEmpty && (
            <Text tone="muted" style={styles.empty}>
              当前类型暂无明细。
            </Text>
          )}
        </View>
      }
      end={
        hasMore ? (
          <View style={styles.end}>
            <Button title="加载更多" disabled={busy} faded={false} onPress={flow.moreLedger} />
          </View>
        ) : undefined
      }
    />
  );
}

/**
 * An empty requestId leaves out the number line, and a time that timeText cannot give is shown as
 * a dash.
 */
function Movement({ row }: { row: PointsLedgerRow }) {
  const { surface } = useTheme();
  const { points, label, createdAt, requestId } = row;
  return (
    <View style={[styles.row, { backgroundColor: surface }]}>
      <Text kind="section">{pointsText(points)}</Text>
      <Text kind="small">{`${label}\n${timeText(createdAt) ?? "—"}`}</Text>
      {requestId !== "" && (
        <Text kind="tiny" selectable>
          {`请求编号 ${requestId}`}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  top: { gap: 12, paddingHorizontal: 12, paddingBottom: 12 },
  buckets: { flexDirection: "row", gap: 8 },
  bucket: { flex: 1 },
  empty: { paddingVertical: 32, textAlign: "center" },
  end: { paddingHorizontal: 12 },
  row: { gap: 4, marginHorizontal: 12, marginBottom: 10, padding: 14, borderRadius: radii.card },
});
