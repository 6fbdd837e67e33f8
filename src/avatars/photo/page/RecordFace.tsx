/*
 * Draws the small portrait of a film's character, from the catalog's picture for a built-in one
 * and from the team's cloud file for any other.
 */
import { StyleSheet, View } from "react-native";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { OrlimCover } from "@/ui/OrlimCover";
import { radii, useTheme } from "@/ui/theme";
import type { PhotoAvatarSource } from "../film/photoAvatarSource";
import { photoAvatarCharacter } from "../photoAvatarCatalog";

interface RecordFaceProps {
  /**
   * The account and the team are needed only to load a cloud photo. A built-in character is found
   * by its id alone.
   */
  accountId: string;
  teamId: number;
  source: PhotoAvatarSource;
}

/**
 * Shared by the cover and the frame's style, so that the picture fills the frame's full height.
 */
const height = 72;

/** Who speaks on a film of the list. */
export function RecordFace({ accountId, teamId, source: { character } }: RecordFaceProps) {
  const { raised } = useTheme();
  return (
    <View style={[styles.face, { backgroundColor: raised }]}>
      {character.kind === "builtin" ? (
        <OrlimCover url={photoAvatarCharacter(character.id)?.imageUrl} height={height} />
      ) : (
        <CloudImagePreview
          accountId={accountId}
          teamId={teamId}
          fileId={character.fileId}
          label="角色照片"
          fit="cover"
          whenGone={null}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  face: { width: 54, height, borderRadius: radii.control, overflow: "hidden" },
});
