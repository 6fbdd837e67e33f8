import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { HeaderButton } from "@/ui/HeaderButton";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Notice } from "@/ui/Notice";
import { ListPage } from "@/ui/Page";
import { PageHeader } from "@/ui/PageHeader";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { useFlow } from "@/ui/useFlow";
import { StoreCard } from "./StoreCard";
import { StoreSheet } from "./StoreSheet";
import { createStoresFlow, type StoresFlow, type StoresScope } from "./storesFlow";

interface StoresScreenProps extends StoresScope {
  onBack(): void;
}

/** The team's stores. Who looks after the team adds and changes them. */
export function StoresScreen({ onBack, ...scope }: StoresScreenProps) {
  const flow = useFlow(() => createStoresFlow(scope));
  const { canManage, query, place } = useStore(flow.store);
  const { rows, isRead, hasMore } = useStore(flow.stores);
  const { busy, error } = useStore(flow.steps.state);
  const isEmpty = isRead && rows.length === 0 && !busy && error === "";
  return (
    <>
      <ListPage
        header={<StoresHeader flow={flow} onBack={onBack} />}
        place={place}
        entries={rows}
        keyOf={({ id }) => String(id)}
        show={(store) => <StoreCard flow={flow} store={store} />}
        empty={
          isEmpty ? (
            <LibraryEmptyState
              title={query === "" ? "还没有门店哦" : "没有找到相关门店"}
              description={canManage ? "点击右下角，添加你的门店" : "当前团队暂无门店"}
            />
          ) : undefined
        }
        end={
          rows.length > 0 ? (
            <View style={styles.end}>
              <StoreCount flow={flow} />
              {hasMore && (
                <Button title="加载更多" disabled={busy} faded={false} onPress={flow.more} />
              )}
            </View>
          ) : undefined
        }
        floating={canManage && <AddButton disabled={busy} onPress={() => flow.edit()} />}
      />
      <StoreSheet flow={flow} />
    </>
  );
}

function StoresHeader({ flow, onBack }: { flow: StoresFlow; onBack(): void }) {
  const { query, isSearching, notice, form } = useStore(flow.store);
  const { busy, error } = useStore(flow.steps.state);
  const { muted } = useTheme();
  const reload = { title: "重新读取", disabled: busy, onPress: flow.load };
  return (
    <View style={styles.header}>
      <PageHeader title="门店管理" backLabel="返回我的" disabled={busy} onBack={onBack}>
        {busy && !form ? (
          <ActivityIndicator accessibilityLabel="正在读取" color={muted} />
        ) : (
          <HeaderButton title="搜索" label="搜索门店" disabled={busy} onPress={flow.toggleSearch} />
        )}
      </PageHeader>
      {isSearching && (
        <View style={styles.search}>
          <View style={styles.query}>
            <Field
              label="门店搜索词"
              placeholder="搜索门店名称"
              returnKeyType="search"
              maxLength={100}
              editable={!busy}
              value={query}
              onChangeText={flow.type}
              onSubmitEditing={flow.load}
            />
          </View>
          <Button title="查找" disabled={busy} faded={false} onPress={flow.load} />
        </View>
      )}
      <Notice text={form ? "" : error} action={reload} />
      <Notice kind="info" text={notice} />
    </View>
  );
}

function StoreCount({ flow }: { flow: StoresFlow }) {
  const total = useStore(flow.stores, (state) => state.total);
  const limit = useStore(flow.store, (state) => state.storeLimit);
  return (
    <Text kind="note" style={styles.count}>
      {`共 ${total} 家门店${limit === undefined ? "" : ` · 可用上限 ${limit}`}`}
    </Text>
  );
}

function AddButton(touch: { disabled: boolean; onPress(): void }) {
  const { primary, onPrimary } = useTheme();
  return (
    <Touch {...touch} label="新增门店" style={[styles.add, { backgroundColor: primary }]}>
      <UIIcon name="plus" size={26} color={onPrimary} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  header: { gap: 8, paddingHorizontal: 12, paddingBottom: 8 },
  search: { flexDirection: "row", alignItems: "center", gap: 8 },
  query: { flex: 1 },
  end: { gap: 12, paddingHorizontal: 12 },
  count: { textAlign: "center" },
  add: { width: 56, height: 56, alignItems: "center", justifyContent: "center", borderRadius: 28 },
});
