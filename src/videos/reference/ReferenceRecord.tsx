/*
 * Shows one ordered film with its state, an error if the last step failed, and on request the
 * pictures it was made from. The record has a flow of its own, created from the scope; querying
 * and archiving go through that flow, and the view follows its store. The pictures are derived
 * from the task and the profile whenever their section is open.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { VideoTask } from "@/films/videoTask";
import { useWaiting } from "@/paid/toolControls";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { VideoReferencePreview } from "../page/VideoReferencePreview";
import { VideoTaskView } from "../page/VideoTaskView";
import { orlimPresetUrl } from "../profiles/orlimPreset";
import { createRecordFlow, type RecordScope } from "./recordFlow";
import { nativeTaskImages } from "./referenceTask";

interface ReferenceRecordProps extends RecordScope {
  /** Leads to the page where another such film is made. */
  onOpenForm?(): void;
}

/** A film that was ordered before, with the pictures that it was made from. */
export function ReferenceRecord({ onOpenForm, ...scope }: ReferenceRecordProps) {
  const { accountId, profileId } = scope;
  // The flow is built from the scope alone, which is why onOpenForm is split off from the props.
  const flow = useFlow(() => createRecordFlow(scope));
  const task = useStore(flow.store, (state) => state.task);
  // An empty string means that there is no error. Any other text marks the query as unavailable in
  // the task view and is shown as a notice below it.
  const error = useStore(flow.steps.state, (state) => state.error);
  const busy = useWaiting(flow);
  return (
    <>
      <VideoTaskView
        accountId={accountId}
        task={task}
        busy={busy}
        queryUnavailable={error !== ""}
        onQuery={flow.query}
        onArchive={flow.archive}
      />
      {error !== "" && (
        <Arrival>
          <View style={styles.margin}>
            <Notice text={error} />
          </View>
        </Arrival>
      )}
      {task.input && <Pictures accountId={accountId} profileId={profileId} task={task} />}
      {onOpenForm && (
        <Button
          kind="link"
          title={task.template ? "打开同款创作页" : "打开创作页"}
          onPress={onOpenForm}
        />
      )}
    </>
  );
}

/**
 * The task brings its own teamId for the previews, while account and profile come from the scope
 * of the record.
 */
interface PicturesProps {
  accountId: string;
  profileId: number;
  task: VideoTask;
}

function Pictures({ accountId, profileId, task }: PicturesProps) {
  // Starts closed, and the previews are mounted only while the section is open.
  const [isOpen, setOpen] = useState(false);
  const { teamId, frameSlots } = task;
  // Names a picture by the place it had in the form, if the task knows it. With frameSlots [0, 2]
  // the second picture is 参考图3, as slot 2 plus 1 is 3; without slots it is 第2张. The label is also
  // the React key, so two pictures with the same slot would clash.
  const labelOf = (index: number) => {
    const slot = frameSlots?.[index];
    return slot === undefined ? `第${index + 1}张` : `参考图${slot + 1}`;
  };
  return (
    <>
      <View style={styles.margin}>
        <Button
          title={isOpen ? "收起参考图" : "查看原参考图"}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
        />
      </View>
      {isOpen && (
        <Arrival>
          <View style={[styles.margin, styles.pictures]}>
            {nativeTaskImages(task, profileId).map((image, index) => (
              <View key={labelOf(index)} style={styles.picture}>
                <View style={styles.frame}>
                  <VideoReferencePreview
                    accountId={accountId}
                    teamId={teamId}
                    label={labelOf(index)}
                    {...("preset" in image ? { uri: orlimPresetUrl(image.preset) } : image)}
                  />
                </View>
                <Text kind="tiny">{labelOf(index)}</Text>
              </View>
            ))}
          </View>
        </Arrival>
      )}
    </>
  );
}

/**
 * The frame has a fixed size and hides what overflows, so a picture of any shape keeps its rounded
 * corners and the rows stay even.
 */
const styles = StyleSheet.create({
  margin: { marginHorizontal: 12 },
  pictures: { flexDirection: "row", flexWrap: "wrap", gap: 12 },
  picture: { alignItems: "center", gap: 4 },
  frame: { width: 64, height: 76, borderRadius: radii.control, overflow: "hidden" },
});
