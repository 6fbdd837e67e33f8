import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import type { Steps } from "@/core/flow/steps";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { BusyLine } from "@/paid/BusyLine";
import { MakingPicture } from "@/paid/MakingPicture";
import { useWaiting } from "@/paid/toolControls";
import { isMoving, type SynthesisStatus } from "@/sounds/synthesis/synthesisTask";
import { Button } from "@/ui/Button";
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
        {file && <FinishedFilm key={file.id} flow={flow} file={file} playLabel={playLabel} />}
        <View style={styles.actions}>{children}</View>
      </Group>
    </View>
  );
}

interface FinishedFilmProps extends Pick<FilmCardProps, "flow" | "playLabel"> {
  file: CloudFile;
}

/** To be seen, and to be kept outside the library. */
function FinishedFilm({ flow, file, playLabel }: FinishedFilmProps) {
  const { accountId, teamId, steps } = flow;
  const [shown, setShown] = useState<SignedMedia>();
  const disabled = useWaiting(flow);
  const play = () =>
    steps
      .hold(() => cloudPreview(teamId, file.id, accountId))
      .then(setShown, (error) => steps.setError(error, "原数字人成片暂不可播放"));
  if (shown)
    return (
      <MediaPreview
        {...shown}
        accountId={accountId}
        height={420}
        onClose={() => setShown(undefined)}
      />
    );
  return (
    <>
      <Button kind="main" icon="play" title={playLabel} disabled={disabled} onPress={play} />
      <MediaSaveActions accountId={accountId} file={file} />
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  card: { gap: 14, padding: 16 },
  texts: { gap: 6 },
  actions: { gap: 10 },
});
