import { Image, type ImageRequireSource, type ImageStyle, type StyleProp } from "react-native";

interface ShippedPictureProps {
  /** What `require` gives for a picture file. */
  picture: ImageRequireSource;
  fit?: "contain" | "cover" | "stretch";
  /** Paints every part that isn't transparent. */
  tint?: string;
  style?: StyleProp<ImageStyle>;
}

/** A picture that comes with the app. It is decoration: what it means stands beside it in words. */
export function ShippedPicture({ picture, fit = "contain", tint, style }: ShippedPictureProps) {
  return <Image source={picture} resizeMode={fit} tintColor={tint} style={style} />;
}
