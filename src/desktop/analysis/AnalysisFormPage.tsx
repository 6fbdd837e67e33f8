import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Choice } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, spaces, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { ProjectButton } from "../relay/ProjectButton";
import type { PickerName } from "./AnalysisPicker";
import { type AnalysisFlow, canPropose } from "./analysisFlow";
import { analysisModes, longestLink } from "./analysisRequest";
import { transferLines } from "./analysisTransfer";
import { useAnalysisLock } from "./useAnalysisLock";

interface FormProps {
  flow: AnalysisFlow;
  onPick(name: PickerName): void;
}

interface PartProps extends FormProps {
  locked: boolean;
}

const sources = [
  { id: "video", title: "上传视频" },
  { id: "link", title: "复制链接" },
] as const;

/** Which film is to be taken apart, and how. */
export function AnalysisFormPage(props: FormProps) {
  const { flow, onPick } = props;
  const form = useStore(flow.store);
  const { connection } = useStore(flow.relay.store);
  const { isFixed, isReading, locked } = useAnalysisLock(flow);
  const busy = useStore(flow.steps.state, (steps) => steps.busy);
  const { catalogue, projectId, source, mode } = form;
  const project = catalogue?.projects.find(({ id }) => id === projectId);
  return (
    <>
      <ProjectButton
        label="所属解析项目"
        title={
          project?.name ?? (!catalogue && (busy || isReading) ? "正在读取项目…" : "请选择项目")
        }
        disabled={locked}
        isReading={isReading}
        onPress={() => onPick("project")}
      />
      <View style={styles.tabs}>
        {sources.map(({ id, title }) => (
          <Choice
            key={id}
            role="tab"
            title={title}
            isChosen={id === source}
            disabled={isFixed}
            style={styles.grow}
            onPress={() => flow.change({ source: id })}
          />
        ))}
      </View>
      {source === "video" ? (
        <Film {...props} locked={locked} />
      ) : (
        <Field
          label="公开视频分享链接"
          placeholder="粘贴抖音、快手、B站、小红书、视频号等平台的视频分享链接"
          multiline
          maxLength={longestLink}
          value={form.link}
          editable={!isFixed}
          style={styles.link}
          onChangeText={(link) => flow.change({ link })}
        />
      )}
      <Section title="解析方式">
        <Group>
          {analysisModes.map(({ id, label }) => (
            <Row
              key={id}
              title={label}
              selected={id === mode}
              disabled={isFixed}
              onPress={() => flow.change({ mode: id })}
            />
          ))}
        </Group>
      </Section>
      <Button
        kind="main"
        title="智能解析"
        disabled={locked || !connection?.connected || !canPropose(form)}
        onPress={flow.propose}
      />
    </>
  );
}

/** The film that was chosen, and the ways to another one. */
function Film({ flow, locked, onPick }: PartProps) {
  const { projectId, video } = useStore(flow.store);
  const { connection } = useStore(flow.relay.store);
  const { surface, line, link, faint } = useTheme();
  const isLocked = locked || projectId === "";
  return (
    <>
      <Touch
        disabled={isLocked || !connection?.connected}
        style={[styles.film, { backgroundColor: surface, borderColor: line }]}
        onPress={() => onPick("cloud")}
      >
        <UIIcon name={video ? "video" : "upload"} size={28} color={video ? link : faint} />
        <Text kind="entry" numberOfLines={2} style={styles.centred}>
          {video?.name ?? "选择或上传参考视频"}
        </Text>
        <Text kind="note">{video ? "点击更换视频" : "大小不超过 500MB，时长不超过 15 分钟"}</Text>
      </Touch>
      <Button
        kind="link"
        title="从电脑项目选择视频"
        disabled={isLocked}
        onPress={() => onPick("video")}
      />
      <Transfer flow={flow} />
    </>
  );
}

/** A film of the team on its way into the project. */
function Transfer({ flow }: { flow: AnalysisFlow }) {
  const { transfer, status = "not_started" } = useStore(flow.transfer);
  const busy = useStore(flow.steps.state, isUserBusy);
  const { surface } = useTheme();
  if (!transfer || status === "ready") return null;
  const isOver = status === "cancelled" || status === "removed";
  const action = (title: string, press: () => void) => (
    <Button kind="link" title={title} disabled={busy} onPress={press} />
  );
  return (
    <View style={[styles.transfer, { backgroundColor: surface }]}>
      <Text kind="entry" numberOfLines={1}>
        {transfer.name}
      </Text>
      <Text kind="small" aria-live="polite">
        {transferLines[status]}
      </Text>
      <View style={styles.actions}>
        {action("核对原传输", flow.checkTransfer)}
        {!isOver && action("按原编号恢复", flow.resumeTransfer)}
        {!isOver && action("停止", flow.stopTransfer)}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  tabs: { flexDirection: "row", gap: spaces.small },
  link: { minHeight: 120 },
  film: {
    minHeight: 150,
    alignItems: "center",
    justifyContent: "center",
    gap: spaces.small,
    padding: spaces.large,
    borderWidth: 1,
    borderStyle: "dashed",
    borderRadius: radii.card,
  },
  centred: { textAlign: "center" },
  transfer: { gap: spaces.tight, padding: spaces.large, borderRadius: radii.card },
  /** Links have room around them; their words begin where the others do. */
  actions: { flexDirection: "row", flexWrap: "wrap", marginLeft: -20 },
});
