import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import type { Steps } from "@/core/flow/steps";
import type { CloudFile } from "@/library/cloudRecords";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { BusyLine } from "../BusyLine";
import { FinishedMedia } from "../FinishedMedia";
import { MakingPicture } from "../MakingPicture";
import { isMoving } from "../taskStates";
import type { SavedStatus } from "./savedStates";

/** A task as far as its card shows it. */
export interface ShownTask {
  requestId: string;
  status: SavedStatus;
  inFlight: boolean;
  message: string;
  billingReview?: boolean;
  file?: CloudFile;
}

interface SavedCardProps {
  flow: { accountId: string; teamId: number; steps: Steps };
  /** None before the service was heard. */
  task?: ShownTask;
  title: string;
  /** What was ordered. */
  note?: string;
  /** Width and height of the result, as in "3:4". */
  ratio?: string;
  /** Of the button that plays the result, and of what is said where it can't be played. */
  words: { play: string; unplayable: string };
  /** What can be done about it. */
  children: ReactNode;
}

/** What was ordered, from its submission to its place in the library. */
export function SavedCard({ flow, task, title, note, ratio, words, children }: SavedCardProps) {
  const { message, billingReview, file } = task ?? {};
  return (
    <View style={styles.column}>
      <BusyLine flow={flow} />
      <Group style={styles.card}>
        <View style={styles.texts}>
          <Text kind="title" accessibilityLiveRegion="polite">
            {title}
          </Text>
          {note && <Text kind="note">{note}</Text>}
          {!!message && <Text>{message}</Text>}
          {billingReview && (
            <Text kind="note">原供应商用量待核账，未追加本次已确认范围以外的扣费。</Text>
          )}
        </View>
        {ratio && task && isMoving(task) && <MakingPicture ratio={ratio} height={300} isMoving />}
        {file && (
          <FinishedMedia
            key={file.id}
            flow={flow}
            file={file}
            title={words.play}
            kind="main"
            height={420}
            failure={words.unplayable}
          />
        )}
        <View style={styles.actions}>{children}</View>
      </Group>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  card: { gap: 14, padding: 16 },
  texts: { gap: 6 },
  actions: { gap: 10 },
});
