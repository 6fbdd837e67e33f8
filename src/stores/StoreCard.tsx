import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { Store } from "./storeRecords";
import type { StoresFlow } from "./storesFlow";

export function StoreCard({ flow, store }: { flow: StoresFlow; store: Store }) {
  const canManage = useStore(flow.store, (state) => state.canManage);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const { surface, icon } = useTheme();
  const { name, phone, remark, isEnabled } = store;
  const pause = { disabled: busy, faded: false };
  return (
    <View style={[styles.card, { backgroundColor: surface }]}>
      <View style={styles.head}>
        <UIIcon name="store" size={22} color={icon} />
        <View style={styles.names}>
          <Text kind="section">{name}</Text>
          <Text kind="note">{phone || "未填写联系电话"}</Text>
        </View>
        <Text kind="small" tone={isEnabled ? "link" : "muted"}>
          {isEnabled ? "启用" : "停用"}
        </Text>
      </View>
      {remark !== "" && <Text kind="small">{remark}</Text>}
      {canManage && (
        <ButtonRow>
          <Button
            {...pause}
            title="编辑资料"
            label={`编辑资料 ${name}`}
            onPress={() => flow.edit(store)}
          />
          <Button
            {...pause}
            title={isEnabled ? "停用" : "启用"}
            label={`${isEnabled ? "停用" : "启用"} ${name}`}
            onPress={() => flow.enable(store)}
          />
        </ButtonRow>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, marginHorizontal: 12, marginBottom: 10, padding: 14, borderRadius: radii.card },
  head: { flexDirection: "row", alignItems: "center", gap: 12 },
  names: { flex: 1 },
});
