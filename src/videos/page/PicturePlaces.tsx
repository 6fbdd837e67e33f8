/*
 * Lays out one PicturePlace for each photo of the flow, with the rule for that number of pictures
 * above them. Photos, form pictures, names and uploads belong together by index, the slot. After
 * the places comes one PhotoUpload per photo, which shares that photo object with its place.
 */
import type { ComponentProps, ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import type { FrameSlot } from "../videoForm";
import { PicturePlace, type PicturePlaceProps } from "./PicturePlace";
import type { PictureNames } from "./pictureNames";

interface PicturePlacesProps extends Pick<PicturePlaceProps, "hasCamera"> {
  flow: PicturePlaceProps["flow"] & { photos: PicturePlaceProps["photo"][] };
  profileId: number;
  /** What the form holds, by place. */
  pictures: FrameSlot[];
  /**
   * Names must differ from slot to slot, because the name is the React key of both the place and
   * its upload.
   */
  namesOf(slot: number): PictureNames;
  /** The page on which a picture of the phone gets into the team's library. */
  uploadOf(
    slot: number,
  ): Pick<ComponentProps<typeof PhotoUpload>, "title" | "backLabel" | "upload">;
  /** Above and below the places. */
  top?: ReactNode;
  end?: ReactNode;
}

/** By how many places there are. */
const rules: Record<number, string | undefined> = {
  2: "添加首尾帧图片，AI将根据提示词自动生成过渡视频",
  4: "最少上传1张参考图，最多上传4张参考图",
};

/**
 * Stands under the rule where there is one, otherwise inside the empty place as its note.
 */
const format = "图片支持jpg/png格式，文件大小不超过10M";

/** All places for the pictures of a film. */
export function PicturePlaces({
  flow,
  profileId,
  hasCamera,
  pictures,
  ...props
}: PicturePlacesProps) {
  const { namesOf, uploadOf, top, end } = props;
  const { photos, accountId, teamId } = flow;
  // The rule also decides the layout. Two or four photos have one and get half-width places 128
  // high; any other count gets full width and a height in proportion, so a page 360 wide gives 360
  // * 525 / 1080 = 175.
  const rule = rules[photos.length];
  const width = usePageWidth();
  return (
    <View style={styles.column}>
      {top}
      {rule && (
        <Text kind="note">
          {rule}
          {"\n"}
          {format}
        </Text>
      )}
      <View style={styles.places}>
        {photos.map((photo, slot) => (
          <View key={namesOf(slot).name} style={rule ? styles.half : styles.whole}>
            <PicturePlace
              flow={flow}
              hasCamera={hasCamera}
              slot={slot}
              names={namesOf(slot)}
              photo={photo}
              picture={pictures[slot] ?? null}
              height={rule ? 128 : (width * 525) / 1080}
              note={rule ? undefined : format}
            />
          </View>
        ))}
      </View>
      {end}
      {photos.map((photo, slot) => (
        <PhotoUpload
          key={namesOf(slot).name}
          {...uploadOf(slot)}
          flow={{ photo, accountId, teamId }}
          profileId={profileId}
          slot={photos.length > 1 ? slot : undefined}
        />
      ))}
    </View>
  );
}

/**
 * Two bases of 45% fit beside each other and a third wraps, so four places form two rows of two;
 * flexGrow takes up the rest of each row.
 */
const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  places: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  whole: { width: "100%" },
  half: { flexBasis: "45%", flexGrow: 1 },
});
