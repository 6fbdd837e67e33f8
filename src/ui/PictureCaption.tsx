import { veils } from "./palettes";
import { Text } from "./Text";

interface PictureCaptionProps {
  /** Of the letters, where they grow with the page. */
  size?: number;
  children: string;
}

/** A name on the lower edge of a picture. */
export const PictureCaption = ({ size, children }: PictureCaptionProps) => (
  <Text
    kind="tiny"
    tone="onPrimary"
    numberOfLines={1}
    style={[caption, size !== undefined && { fontSize: size }]}
  >
    {children}
  </Text>
);

const caption = {
  position: "absolute",
  bottom: 0,
  width: "100%",
  paddingHorizontal: 6,
  paddingVertical: 4,
  textAlign: "center",
  backgroundColor: veils.dark,
} as const;
