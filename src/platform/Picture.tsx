import { Image } from "expo-image";
import type { ImageStyle, StyleProp } from "react-native";
import { throughGateway } from "./throughGateway";

export interface PictureSize {
  width: number;
  height: number;
}

export interface PictureProps {
  /** Of a file of ours or of the network. */
  address: string;
  label?: string;
  fit?: "cover" | "contain" | "fill";
  /** The part that stays where not all of it has room: otherwise the middle. */
  keeps?: "top";
  blurRadius?: number;
  style?: StyleProp<ImageStyle>;
  /** Told how large the picture is; on a phone that is the copy that was made for its place. */
  onLoad?(size: PictureSize): void;
  onError?(): void;
}

export function Picture({
  address,
  label,
  fit = "cover",
  keeps,
  blurRadius,
  ...props
}: PictureProps) {
  const { style, onLoad, onError } = props;
  return (
    <Image
      source={throughGateway(address)}
      contentFit={fit}
      contentPosition={keeps}
      blurRadius={blurRadius}
      accessible={label !== undefined}
      accessibilityRole="image"
      accessibilityLabel={label}
      style={style}
      onLoad={onLoad && (({ source }) => onLoad(source))}
      onError={onError}
    />
  );
}
