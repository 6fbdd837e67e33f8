/*
 * Draws the small cover of a film in the list of records. A gradient with a video icon is laid
 * down first, and the picture, if one can be found, covers it; where Picture gives null, the icon
 * simply stays visible.
 */
import { StyleSheet, View } from "react-native";
import type { VideoTask } from "@/films/videoTask";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { findTemplate } from "@/templates/orlimTemplateCatalog";
import { Gradient } from "@/ui/Gradient";
import { OrlimCover } from "@/ui/OrlimCover";
import { entryCards } from "@/ui/palettes";
import { radii } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { presetAddress } from "../profiles/orlimPreset";

interface RecordCoverProps {
  accountId: string;
  task: VideoTask;
}

/**
 * Shared by the frame and OrlimCover, so that the two can't drift apart.
 */
const height = 72;

/** What a film was made after or from; for one made from words alone, a film as such. */
export const RecordCover = (props: RecordCoverProps) => (
  <View style={styles.cover}>
    <Gradient {...entryCards.violet} direction="diagonal" />
    <UIIcon name="video" size={20} color={entryCards.violet.icon} />
    <View style={StyleSheet.absoluteFill}>
      <Picture {...props} />
    </View>
  </View>
);

function Picture({ accountId, task: { teamId, template, input } }: RecordCoverProps) {
  // A task may have no input or no references; first is then undefined, which the steps below
  // allow for.
  const [first] = input?.references ?? [];
  const source = first?.source;
  // The template's image comes before the address of a preset.
  const cover = findTemplate(template?.id)?.imageUrl ?? (source && presetAddress(source));
  if (cover) return <OrlimCover url={cover} height={height} />;
  // A reference with a source is not looked up by its file id, even if no address was found for
  // it.
  if (first?.kind !== "image" || source) return null;
  return (
    <CloudImagePreview
      accountId={accountId}
      teamId={teamId}
      fileId={first.fileId}
      label="参考图"
      fit="cover"
      whenGone={null}
    />
  );
}

const styles = StyleSheet.create({
  cover: {
    width: 54,
    height,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.control,
    overflow: "hidden",
  },
});
