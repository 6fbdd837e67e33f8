import { StyleSheet, View } from "react-native";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import type { FrameSlot } from "../protocol/videoForm";
import { PicturePlace, type PicturePlaceProps } from "./PicturePlace";
import type { PictureNames } from "./pictureNames";

interface PicturePlacesProps extends Pick<PicturePlaceProps, "flow" | "hasCamera"> {
  photos: PicturePlaceProps["photo"][];
  /** What the form holds, by place. */
  pictures: FrameSlot[];
  namesOf(slot: number): PictureNames;
  /** For a tool that takes several. */
  rule?: string;
}

const format = "图片支持jpg/png格式，文件大小不超过10M";

/** All places for the pictures of a film. */
export function PicturePlaces({ photos, pictures, namesOf, rule, ...place }: PicturePlacesProps) {
  const width = usePageWidth();
  return (
    <>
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
              {...place}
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
    </>
  );
}

const styles = StyleSheet.create({
  places: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  whole: { width: "100%" },
  half: { flexBasis: "45%", flexGrow: 1 },
});
