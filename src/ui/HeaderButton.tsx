import { Text } from "./Text";
import { Touch } from "./Touch";

interface HeaderButtonProps {
  title: string;
  /** What the button is called, where that isn't its text. */
  label?: string;
  disabled?: boolean;
  onPress(): void;
}

/** In the corner of a page, beside its title. */
export const HeaderButton = ({ title, label = title, ...touch }: HeaderButtonProps) => (
  <Touch {...touch} label={label} style={{ height: 44, justifyContent: "center" }}>
    <Text>{title}</Text>
  </Touch>
);
