/*
 * Shows the choices for the clips and sends each change back to the flow, which holds them.
 * Without a chosen project there is only an invitation to choose one; after that come the media,
 * the text, the settings and the button that asks for a plan. Rows open a picker by name through
 * the parent, so the page itself never writes a picked value. The inputs share one lock, taken
 * from the running steps and the request.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { spaces, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { ComputerOff } from "../relay/ComputerOff";
import { ProjectButton } from "../relay/ProjectButton";
import { isLocked } from "../relay/relayedRequest";
import { type DesktopProject, isOnline } from "../relay/relayRecords";
import type { PickerName } from "./ClipPicker";
import { type ClipFlow, isComplete } from "./clipFlow";
import { clipCopyModes, longestPrompt } from "./clipOptions";

interface ClipFormPageProps {
  flow: ClipFlow;
  /**
   * Kept apart from `onPick` because the computer has to be reached before the projects can open.
   */
  onProjects(): void;
  onPick(name: PickerName): void;
}

/** What the clips are to be made of, and how. */
export function ClipFormPage({ flow, onProjects, onPick }: ClipFormPageProps) {
  const form = useStore(flow.store);
  const { connection } = useStore(flow.relay.store);
  const steps = useStore(flow.steps.state);
  const request = useStore(flow.request.store);
  const locked = isLocked(steps, request);
  // Lives only as long as the form: when a plan takes its place and the user comes back, the
  // further settings are folded again.
  const [isOpen, setOpen] = useState(false);
  const { catalogue, projectId, assetIds, voiceId } = form;
  // Before the catalogue is read, a chosen "project-1" shows as "已选项目" and an empty id stays
  // empty. Once it is read, an id that isn't in it gives undefined. Both the empty and the
  // undefined name fall back to the invitation to choose.
  const projectName = nameOf(projectId, catalogue?.projects, "已选项目");
  const voiceName = nameOf(voiceId, catalogue?.voices, "已选音色");
  // A function that returns a row, not a component: defined as a component in here, it would be a
  // new type on each render and mount its rows anew.
  const row = (title: string, value: string, name: PickerName) => (
    <Row title={title} value={value} disabled={locked} onPress={() => onPick(name)} />
  );
  // A connection that isn't known yet counts as connected, so the start offers the projects; only
  // a known `connected: false` changes its button to connecting. Both titles call the same
  // `onProjects`, which finds out for itself where to lead. The text field keeps to
  // `longestPrompt` while typing. A plan can be asked for only when nothing is locked, the
  // computer is online and the form is complete; if one of these fails, the button is disabled.
  return (
    <>
      <ProjectButton
        label="选择成片项目"
        title={projectName || "请选择项目"}
        disabled={locked}
        onPress={onProjects}
      />
      {projectId === "" ? (
        <Start
          isConnected={connection?.connected !== false}
          disabled={locked}
          onPress={onProjects}
        />
      ) : (
        <>
          <Group>
            {row(
              "创作素材",
              assetIds.length > 0 ? `已选择 ${assetIds.length} 份素材` : "选择视频 / 图片",
              "media",
            )}
          </Group>
          <Text kind="small">产品信息或文案要求</Text>
          <Field
            label="成片文案要求"
            placeholder="介绍产品，或粘贴想要使用的口播文案"
            multiline
            maxLength={longestPrompt}
            value={form.prompt}
            editable={!locked}
            style={styles.prompt}
            onChangeText={(prompt) => flow.change({ prompt })}
          />
          <Group>
            {row("配音音色", voiceName || "选择配音音色", "voice")}
            {row("生成数量", `${form.count} 条`, "count")}
            {row("目标时长", form.duration, "duration")}
            {isOpen && (
              <>
                {row("配音语种", form.language, "language")}
                {row(
                  "文案方式",
                  clipCopyModes.find(({ id }) => id === form.copyMode)?.label ?? "",
                  "copy",
                )}
                {row("智能包装", form.packaging, "packaging")}
              </>
            )}
          </Group>
          <Touch
            label="成片更多设置"
            aria-expanded={isOpen}
            disabled={locked}
            style={styles.more}
            onPress={() => setOpen(!isOpen)}
          >
            <Text tone="link">更多设置 {isOpen ? "⌃" : "⌄"}</Text>
          </Touch>
          <Text kind="note">至少选择 6 份素材。先核对成片方案和算力预算，再开始生成。</Text>
          <ComputerOff
            relay={flow.relay}
            steps={flow.steps}
            onConnect={onProjects}
            onCheck={() => flow.reach(true)}
          />
          <Button
            kind="main"
            title="生成成片方案"
            disabled={locked || !isOnline(connection) || !isComplete(form)}
            onPress={flow.plan}
          />
        </>
      )}
    </>
  );
}

/** What is chosen has no name until the computer has told what there is. */
const nameOf = (chosenId: string, known: DesktopProject[] | undefined, unread: string) =>
  known ? known.find(({ id }) => id === chosenId)?.name : chosenId && unread;

interface StartProps {
  /**
   * Changes only the title of the button, not what a tap does.
   */
  isConnected: boolean;
  disabled: boolean;
  onPress(): void;
}

/**
 * What remains after `isConnected` is taken out, `disabled` and `onPress`, goes to the button as
 * it is. A property added to `StartProps` would reach the button too unless it is taken out here.
 */
function Start({ isConnected, ...button }: StartProps) {
  const { link } = useTheme();
  return (
    <View style={styles.start}>
      <UIIcon name="spark" size={32} color={link} />
      <Text kind="title">从一个项目开始创作</Text>
      <Text kind="small" tone="muted" style={styles.centred}>
        选择当前团队项目，添加素材与文案，生成你的成片方案。
      </Text>
      <Button kind="main" title={isConnected ? "选择创作项目" : "连接执行电脑"} {...button} />
    </View>
  );
}

/**
 * The heights are minimums, so larger text can stretch the field and the touch area instead of
 * being cut off.
 */
const styles = StyleSheet.create({
  prompt: { minHeight: 140 },
  more: { minHeight: 44, alignItems: "center", justifyContent: "center" },
  start: { alignItems: "center", gap: spaces.medium, paddingVertical: 48 },
  centred: { textAlign: "center" },
});
