/*
 * Puts a picture or a line icon into a touchable area of at least 44 by 44. A picture wins when
 * both are given, and then the colour and the solid form have no effect. Props that don't concern
 * the drawing go on to Touch, among them the label and the press handler.
 */
import type { ComponentProps } from "react";
import type { ViewStyle } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Touch } from "./Touch";
import { useTheme } from "./theme";
import { UIIcon } from "./UIIcon";

interface IconButtonProps {
  /** One of the line icons. */
  icon?: string;
  /** In place of a line icon. */
  picture?: ComponentProps<typeof ShippedPicture>["picture"];
  label: string;
  size?: number;
  color?: string;
  solid?: boolean;
  disabled?: boolean;
  faded?: boolean;
  "aria-expanded"?: boolean;
  "aria-selected"?: boolean;
  onPress(): void;
}

export function IconButton({ icon = "", picture, size = 22, ...props }: IconButtonProps) {
  // Taken out here so that neither reaches Touch with the rest.
  const { color, solid, ...touch } = props;
  const { body } = useTheme();
  return (
    <Touch {...touch} style={button}>
      {picture ? (
        <ShippedPicture picture={picture} style={{ width: size, height: size }} />
      ) : (
        <UIIcon name={icon} size={size} solid={solid} color={color ?? body} />
      )}
    </Touch>
  );
}

/** Large enough for a finger, whatever the icon. */
const button: ViewStyle = {
  minWidth: 44,
  minHeight: 44,
  alignItems: "center",
  justifyContent: "center",
};
