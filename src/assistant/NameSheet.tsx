/*
 * Lets the user edit the assistant's nickname or the name it calls the user by, one at a time. The
 * page store's editedField picks which, and clearing it empties the sheet. Typed text stays inside
 * the form until it is confirmed; then it goes to settings.change and the sheet closes.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Sheet } from "@/ui/overlays/Sheet";
import { useSheetFocus } from "@/ui/overlays/useSheetFocus";
import { Text } from "@/ui/Text";
import type { AssistantParts } from "./useAssistantPreferences";

/**
 * Keyed by the values of editedField. The change functions build an object with a single key, so
 * that merging it leaves the other preferences as they were.
 */
const forms = {
  nickname: {
    title: "编辑昵称",
    label: "助手昵称",
    change: (nickname: string) => ({ nickname }),
  },
  address: {
    title: "编辑称呼",
    label: "对我的称呼",
    change: (address: string) => ({ address }),
  },
};

export function NameSheet({ page, settings }: AssistantParts) {
  const field = useStore(page.store, (state) => state.editedField);
  const close = () => page.show({ editedField: undefined });
  return (
    <Sheet name={field} closeLabel="关闭助手编辑" onClose={close}>
      {field && (
        <NameForm
          title={forms[field].title}
          label={forms[field].label}
          name={settings.preferences[field]}
          onCancel={close}
          onConfirm={(name) => {
            // A refused or failed change doesn't throw here but shows up in settings.error, so the
            // sheet closes either way.
            settings.change(forms[field].change(name));
            close();
          }}
        />
      )}
    </Sheet>
  );
}

interface NameFormProps {
  title: string;
  label: string;
  name: string;
  onCancel(): void;
  onConfirm(name: string): void;
}

function NameForm({ title, label, name, onCancel, onConfirm }: NameFormProps) {
  // The name is read just once, when the form is mounted; later changes to the prop don't replace
  // what is being typed.
  const [text, setText] = useState(name);
  const confirm = () => {
    // Blank text does nothing and leaves the sheet open. " 小塔 " is passed on as "小塔".
    if (text.trim() !== "") onConfirm(text.trim());
  };
  return (
    <View style={styles.form}>
      <Text kind="section" style={styles.title}>
        {title}
      </Text>
      <Field
        ref={useSheetFocus(true)}
        label={label}
        returnKeyType="done"
        value={text}
        onChangeText={setText}
        onSubmitEditing={confirm}
      />
      <ButtonRow>
        <Button title="取消" onPress={onCancel} />
        <Button kind="main" title="确定" onPress={confirm} />
      </ButtonRow>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 18, padding: 20, paddingBottom: 16 },
  title: { textAlign: "center" },
});
