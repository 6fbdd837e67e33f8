import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { SheetHead } from "@/ui/overlays/SheetHead";
import { Text } from "@/ui/Text";
import type { StoreForm } from "./storeRecords";
import type { StoresFlow } from "./storesFlow";

const fields = [
  { name: "name", label: "门店名称", most: 100 },
  { name: "industry", label: "行业分类", most: 100 },
  { name: "city", label: "所在城市", most: 100 },
  { name: "address", label: "详细地址（选填）", most: 300 },
  { name: "phone", label: "联系电话（选填）", most: 32 },
  { name: "remark", label: "备注（选填）", most: 100 },
] as const;

/** Where a store is added or changed. What could not be saved stays written. */
export function StoreSheet({ flow }: { flow: StoresFlow }) {
  const form = useStore(flow.store, (state) => state.form);
  return (
    <Sheet name={form && "form"} closeLabel="关闭门店遮罩" onClose={flow.closeForm}>
      {form && <Form flow={flow} form={form} />}
    </Sheet>
  );
}

function Form({ flow, form }: { flow: StoresFlow; form: StoreForm }) {
  const { busy, error } = useStore(flow.steps.state);
  const limit = useStore(flow.store, (state) => state.storeLimit);
  const total = useStore(flow.stores, (state) => state.total);
  const isNew = form.id === undefined;
  const isNamed = form.name.trim() !== "";
  return (
    <View style={styles.sheet}>
      <SheetHead
        title={isNew ? "新增门店" : "编辑门店"}
        closeLabel="关闭门店表单"
        disabled={busy}
        style={styles.head}
        onClose={flow.closeForm}
      >
        {isNew && limit !== undefined && <Text kind="note">{`${total ?? 0} / ${limit}`}</Text>}
      </SheetHead>
      <View style={styles.error}>
        <Notice text={error} />
      </View>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.fields}>
        {fields.map(({ name, label, most }) => (
          <View key={name} style={styles.field}>
            <Text kind="small">{name === "name" ? `* ${label}` : label}</Text>
            <Field
              label={label}
              placeholder={`请输入${label.replace("（选填）", "")}`}
              maxLength={most}
              keyboardType={name === "phone" ? "phone-pad" : "default"}
              editable={!busy}
              value={form[name]}
              onChangeText={(text) => flow.write({ [name]: text })}
            />
          </View>
        ))}
      </ScrollView>
      <View style={styles.foot}>
        <Text kind="note">如保存结果未确认，请先核对门店列表。</Text>
        <Button
          kind="main"
          title="保存门店"
          disabled={busy || !isNamed}
          faded={!isNamed}
          isAtWork={busy}
          onPress={flow.save}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { flexShrink: 1 },
  head: { paddingTop: 8, paddingLeft: 16, paddingRight: 4 },
  /** In sight, however far the fields are scrolled. */
  error: { paddingHorizontal: 16, paddingBottom: 8 },
  fields: { gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  field: { gap: 6 },
  foot: { gap: 8, padding: 16 },
});
