import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked, useWaiting } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { PromptField } from "@/ui/PromptField";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { OptionSheet } from "../page/OptionSheet";
import { GenericReferences } from "./GenericReferences";
import { modelSetting, otherSettings } from "./genericOptions";
import type { VideoFlow } from "./videoFlow";

/** The form for films of every kind, with all models of the team. */
export function GenericVideoForm({ flow }: { flow: VideoFlow }) {
  const form = useStore(flow.store, (state) => state.form);
  const { models, isKnown } = useStore(flow.catalogue.store);
  const [openLabel, setOpen] = useState<string>();
  const disabled = useLocked(flow);
  const isWaiting = useWaiting(flow);
  const model = models.find(({ id }) => id === form.modelId);
  const settings = [modelSetting(form, models), ...otherSettings(form, model)];
  const opened = settings.find(({ label }) => label === openLabel);
  return (
    <View style={styles.column}>
      {isKnown && models.length === 0 && (
        <Notice kind="info" text="当前没有可用的视频模型，请稍后重新读取目录。" />
      )}
      <ModeTabs flow={flow} />
      <Section title="创作提示词">
        <Group style={styles.box}>
          <PromptField
            label="视频提示词"
            placeholder="描述画面、动作、镜头和风格"
            value={form.prompt}
            maxLength={model?.maxPromptLength ?? 10_000}
            editable={!disabled}
            takesFocus={false}
            style={styles.prompt}
            onChange={(prompt) => flow.edit({ prompt })}
          />
        </Group>
      </Section>
      {form.mode === "reference" && <GenericReferences flow={flow} model={model} />}
      <Group>
        {settings.map(({ label, value, options }) => (
          <Row
            key={label}
            title={label}
            label={`视频${label}`}
            value={value}
            disabled={disabled || options.length === 0}
            onPress={() => setOpen(label)}
          />
        ))}
      </Group>
      <ButtonRow>
        <Button
          kind="link"
          title="更新模型目录"
          disabled={isWaiting}
          onPress={flow.refreshCatalogue}
        />
        <Button kind="link" title="生成记录" onPress={flow.openHistory} />
      </ButtonRow>
      <OptionSheet
        name={opened?.label}
        options={opened?.options ?? []}
        isConfirmed={false}
        onChoose={({ change }) => flow.edit(change)}
        onClose={() => setOpen(undefined)}
      />
    </View>
  );
}

const modes = [
  { mode: "text", title: "文生视频" },
  { mode: "reference", title: "参考生成" },
] as const;

function ModeTabs({ flow }: { flow: VideoFlow }) {
  const chosen = useStore(flow.store, ({ form }) => form.mode);
  const disabled = useLocked(flow);
  const { surface, primary } = useTheme();
  return (
    <View accessibilityRole="tablist" style={[styles.tabs, { backgroundColor: surface }]}>
      {modes.map(({ mode, title }) => (
        <Touch
          key={mode}
          accessibilityRole="tab"
          aria-selected={mode === chosen}
          disabled={disabled}
          faded={false}
          style={[styles.tab, mode === chosen && { backgroundColor: primary }]}
          onPress={() => flow.setMode(mode)}
        >
          <Text tone={mode === chosen ? "onPrimary" : "body"}>{title}</Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 18, paddingHorizontal: 12 },
  box: { padding: 14 },
  prompt: { minHeight: 120, maxHeight: 210 },
  tabs: { flexDirection: "row", padding: 4, borderRadius: radii.round },
  tab: {
    flex: 1,
    minHeight: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.round,
  },
});
