/*
 * Draws the form on which the user picks a project, a picture or film and a name, gives consent,
 * and then submits. It keeps no state of its own: values come from the flow's stores, taps go to
 * the flow's methods, and the store change that follows draws the form again. The material can be
 * chosen only once a project is set, and submitting waits until nothing is left out. The project
 * page and the other pages are opened by naming a sheet in the store; they are drawn elsewhere.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, spaces, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { isLocked, projectLabel, type ReferenceFlow } from "./referenceFlow";
import { longestName } from "./referenceRecords";

/** Whose likeness is to be kept, where, and from what. */
export function ReferenceForm({ flow }: { flow: ReferenceFlow }) {
  const form = useStore(flow.store);
  const steps = useStore(flow.steps.state);
  // The name field lets in twice longestName because maxLength counts UTF-16 units, of which one
  // emoji can take two. The real limit is kept by flow.write, which cuts by code point.
  const { projectId, source, name, consent } = form;
  // Stricter than isUserBusy: it also holds before the flow is ready and while a creation is
  // stored. The guide and the preview change nothing in the form, so they ask isUserBusy alone and
  // stay open to a user whose creation is pending.
  const locked = isLocked(steps, form);
  // Mirrors what newReceipt in the flow demands, so the two have to change together. A name of
  // three spaces trims to "" and keeps the button off.
  const isWhole = projectId !== "" && source && name.trim() !== "" && consent;
  return (
    <>
      <Group>
        <Row
          title="所属项目"
          value={projectLabel(form)}
          disabled={locked}
          onPress={flow.openProjects}
        />
      </Group>
      <View>
        <View style={styles.heading}>
          <Text kind="section">形象素材</Text>
          <HeaderButton
            title="素材要求"
            disabled={isUserBusy(steps)}
            onPress={() => flow.openSheet("guide")}
          />
        </View>
        <SourceTile flow={flow} disabled={locked || projectId === ""} />
        {source && (
          <Button
            kind="link"
            title="预览所选素材"
            disabled={isUserBusy(steps)}
            onPress={flow.preview}
          />
        )}
      </View>
      <View style={styles.named}>
        <Text kind="section">形象名称</Text>
        <Field
          label="参考形象名称"
          placeholder="为形象起个名字（40字以内）"
          value={name}
          maxLength={2 * longestName}
          editable={!locked}
          onChangeText={flow.write}
        />
      </View>
      <VoiceConsent
        checked={consent}
        label="我已取得素材中形象的使用授权，同意保存为此项目的参考形象"
        disabled={locked}
        onChange={() => flow.setConsent(!consent)}
      />
      <Button
        kind="main"
        title="确认并保存参考形象"
        disabled={locked || !isWhole}
        onPress={flow.submit}
      />
    </>
  );
}

/**
 * A film is told by the start of its mime, so "video/mp4" gets the video icon. With no source the
 * optional chain gives undefined, which falls to the face icon as a picture does.
 */
function SourceTile({ flow, disabled }: { flow: ReferenceFlow; disabled: boolean }) {
  const source = useStore(flow.store, (state) => state.source);
  const { surface, line, icon } = useTheme();
  return (
    <Touch
      label="选择形象素材"
      disabled={disabled}
      style={[styles.tile, { backgroundColor: surface, borderColor: line }]}
      onPress={() => flow.openSheet("source")}
    >
      <UIIcon name={source?.mime.startsWith("video/") ? "video" : "face"} size={30} color={icon} />
      <Text kind="entry" numberOfLines={2} style={styles.centred}>
        {source?.name ?? "选择或上传照片 / 视频"}
      </Text>
      <Text kind="note">{source ? "点击重新选择" : "使用当前团队的素材"}</Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  named: { gap: spaces.small },
  tile: {
    minHeight: 148,
    alignItems: "center",
    justifyContent: "center",
    gap: spaces.small,
    padding: spaces.large,
    borderWidth: 1,
    borderRadius: radii.card,
  },
  centred: { textAlign: "center" },
});
