import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { radii } from "@/ui/theme";
import type { LumoTemplateField } from "../catalog/catalogRows";
import { isLumoPerformerField } from "../catalog/lumoCatalog";
import { Heading } from "../sheets/Heading";
import { PhotoTray } from "../sheets/PhotoTray";
import { SamplePlayer } from "../sheets/SamplePlayer";
import { ActorChoice } from "./ActorChoice";
import type { PartProps } from "./CreationFields";
import { actorRoleKey } from "./creationForm";

/** The form that a template brings with it. */
export function TemplateFields({ page }: PartProps) {
  const { template, fields } = page.place;
  const firstText = fields.find(({ type }) => type === "text");
  return (
    <>
      <View style={styles.part}>
        <Heading title="视频模版" action="切换模版" onPress={() => page.show("templates")} />
        {template && (
          <SamplePlayer
            name={template.name}
            cover={template.cover_webp || template.cover}
            video={template.video}
          />
        )}
      </View>
      {fields.map((field) => (
        <View key={field.ai_key} style={styles.part}>
          <Heading
            required
            title={field.name}
            action={field === firstText ? "✦ AI生成" : undefined}
            onPress={() => page.openCopy("copy")}
          />
          {field.type === "image" ? (
            <PictureField page={page} field={field} />
          ) : (
            <TextField page={page} field={field} />
          )}
        </View>
      ))}
      <ActorChoice page={page} />
    </>
  );
}

type FieldProps = PartProps & { field: LumoTemplateField };

function PictureField({ page, field }: FieldProps) {
  const { ai_key: key, name, example } = field;
  const form = useStore(page.store, (state) => state.form);
  const isPlayed = actorRoleKey(page.place, form) === key;
  const file = form.slots[isPlayed ? "actor" : key];
  if (isPlayed && form.stockActor) {
    return (
      <View style={styles.actor}>
        <Picture address={form.stockActor.url} label={`${name}模特照片`} style={styles.photo} />
        <View style={styles.actions}>
          <Button title={`更换${name}`} onPress={() => page.pick(key)} />
          <Button title="取消模特" onPress={() => page.setActor()} />
        </View>
      </View>
    );
  }
  return (
    <PhotoTray
      single
      accountId={page.scope.accountId}
      teamId={page.scope.teamId}
      files={file ? [file] : []}
      keeps={isLumoPerformerField(field) ? "top" : undefined}
      example={example}
      label={name}
      onAdd={() => page.pick(key)}
      onRemove={() => (isPlayed ? page.setActor() : page.removeSlot(key))}
    />
  );
}

/** The catalog counts whole characters, of which some are two units long. */
const shortened = (text: string, most: number) =>
  most === 0 ? text : [...text].slice(0, most).join("");

function TextField({ page, field }: FieldProps) {
  const { ai_key: key, name, hint, max_length: most } = field;
  const fieldTexts = useStore(page.store, ({ form }) => form.fieldTexts);
  const isLocked = useLocked(page);
  return (
    <Field
      multiline
      label={name}
      placeholder={hint}
      value={fieldTexts[key] ?? ""}
      editable={!isLocked}
      style={most > 0 && styles.line}
      onChangeText={(text) =>
        page.edit({ fieldTexts: { ...fieldTexts, [key]: shortened(text, most) } })
      }
    />
  );
}

const styles = StyleSheet.create({
  part: { gap: 10 },
  line: { minHeight: 56 },
  actor: { flexDirection: "row", alignItems: "center", gap: 12 },
  photo: { width: 92, height: 92, borderRadius: radii.card },
  actions: { flex: 1, gap: 8 },
});
