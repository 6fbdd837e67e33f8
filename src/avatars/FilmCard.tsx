import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import type { Steps } from "@/core/flow/steps";
import type { CloudFile } from "@/library/cloudRecords";
import { BusyLine } from "@/paid/BusyLine";
import { FinishedMedia } from "@/paid/FinishedMedia";
import { MakingPicture } from "@/paid/MakingPicture";
import { isMoving, type SynthesisStatus } from "@/sounds/synthesis/synthesisTask";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";

/** A film as far as its card shows it. */
export interface ShownFilm {
  requestId: string;
  status: SynthesisStatus;
  inFlight: boolean;
  message: string;
  billingReview?: boolean;
  file?: CloudFile;
}

interface FilmCardProps {
  flow: { accountId: string; teamId: number; steps: Steps };
  /** None before the service was heard. */
  film?: ShownFilm;
  title: string;
  /** What was ordered. */
  note?: string;
  /** Width and height of the film, as in "3:4". */
  ratio?: string;
  /** Of the button that plays it. */
  playLabel: string;
  /** What can be done about it. */
  children: ReactNode;
}

/** A film that was ordered, from its submission to its place in the library. */
export function FilmCard({ flow, film, title, note, ratio, playLabel, children }: FilmCardProps) {
  const { message, billingReview, file } = film ?? {};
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
        {ratio && film && isMoving(film) && <MakingPicture ratio={ratio} height={300} isMoving />}
        {file && (
          <FinishedMedia
            key={file.id}
            flow={flow}
            file={file}
            title={playLabel}
            kind="main"
            height={420}
            failure="原数字人成片暂不可播放"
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
