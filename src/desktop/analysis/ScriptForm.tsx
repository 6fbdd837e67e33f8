/*
 * Draws a sheet in which either one scene of a script or its title is edited, and keeps no text of
 * its own. `ScriptForm` opens and closes the sheet as the flow's store says; `Form` shows the text
 * held there and sends every change back through `flow.write`. Whether the form holds a scene
 * decides between the three scene fields and the single title field. While a step keeps the user
 * busy, closing, cancelling, typing and saving are all locked.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import type { ScriptFlow, ScriptText } from "./scriptFlow";

/**
 * `name` is the key under which a text is read from the scene and written back, so it has to match
 * the scene's own keys; `as const` keeps the names literal, and `scene[name]` can be typed. `most`
 * becomes the field's `maxLength`.
 */
const sceneFields = [
  { name: "name", title: "分镜名称", label: "分镜名称", most: 100 },
  { name: "visual", title: "画面描述", label: "分镜画面描述", most: 4000 },
  { name: "speech", title: "口播文案", label: "分镜口播文案", most: 10_000 },
] as const;

/** Where the title or a scene is rewritten. What was written stays when the form is only put away. */
export function ScriptForm({ flow }: { flow: ScriptFlow }) {
  const { form, isFormOpen } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  return (
    <Sheet
      name={isFormOpen ? "form" : undefined}
      closeLabel="收起编辑"
      onClose={() => !busy && flow.putAway()}
    >
      {form && <Form flow={flow} form={form} />}
    </Sheet>
  );
}

function Form({ flow, form }: { flow: ScriptFlow; form: ScriptText }) {
  // Saving waits for three things: no busy step, `isReady`, and no `pending` operation. Only the
  // first also locks the fields, so text can still be typed while the other two hold saving back.
  const { isReady, pending } = useStore(flow.operation);
  const error = useStore(flow.steps.state, (state) => state.error);
  const busy = useStore(flow.steps.state, isUserBusy);
  // A scene is written back whole, with one key replaced; a title is written alone.
  const { scene, title } = form;
  return (
    <View style={styles.sheet}>
      <View style={styles.head}>
        <Text kind="title" style={styles.title}>
          {scene ? `编辑分镜 ${scene.index}` : "修改脚本标题"}
        </Text>
        <HeaderButton title="取消" disabled={busy} onPress={flow.cancel} />
      </View>
      <View style={styles.error}>
        <Notice text={error} />
      </View>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.fields}>
        {scene ? (
          sceneFields.map(({ name, title, label, most }) => (
            <View key={name} style={styles.field}>
              <Text kind="small">{title}</Text>
              <Field
                label={label}
                maxLength={most}
                multiline={name !== "name"}
                editable={!busy}
                value={scene[name]}
                onChangeText={(text) => flow.write({ scene: { ...scene, [name]: text } })}
              />
            </View>
          ))
        ) : (
          <Field
            label="脚本标题"
            maxLength={50}
            isCounted
            editable={!busy}
            value={title}
            onChangeText={(title) => flow.write({ title })}
          />
        )}
      </ScrollView>
      <View style={styles.foot}>
        <Button
          kind="main"
          title="保存修改"
          disabled={busy || !isReady || pending !== undefined}
          onPress={flow.save}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { flexShrink: 1 },
  head: { flexDirection: "row", alignItems: "center", paddingHorizontal: 16, paddingTop: 8 },
  title: { flex: 1 },
  /** In sight, however far the fields are scrolled. */
  error: { paddingHorizontal: 16, paddingBottom: 8 },
  fields: { gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  field: { gap: 6 },
  foot: { padding: 16 },
});
