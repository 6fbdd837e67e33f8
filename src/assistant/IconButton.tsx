import type { ComponentProps } from "react";
import { Pressable, type StyleProp, type ViewStyle } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";

interface IconButtonProps {
  picture: ComponentProps<typeof ShippedPicture>["picture"];
  label: string;
  /** Of the picture; the button around it is always large enough for a finger. */
  size?: number;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

export const IconButton = ({ picture, label, size = 24, style, onPress }: IconButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    style={({ pressed }) => [button, style, pressed && { opacity: 0.6 }]}
    onPress={onPress}
  >
    <ShippedPicture picture={picture} style={{ width: size, height: size }} />
  </Pressable>
);

const button: ViewStyle = {
  width: 44,
  height: 44,
  alignItems: "center",
  justifyContent: "center",
};
