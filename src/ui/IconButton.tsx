import type { ViewStyle } from "react-native";
import { Touch } from "./Touch";
import { useTheme } from "./theme";
import { UIIcon } from "./UIIcon";

interface IconButtonProps {
  /** One of the line icons. */
  icon: string;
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

export function IconButton({ icon, size = 22, color, solid, ...touch }: IconButtonProps) {
  const { body } = useTheme();
  return (
    <Touch {...touch} style={button}>
      <UIIcon name={icon} size={size} solid={solid} color={color ?? body} />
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
