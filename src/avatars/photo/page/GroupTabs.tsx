/*
 * Draws a row of tabs from a list of groups and reports the id of the one pressed; it keeps no
 * choice itself, so the caller has to pass the new id back.
 */
import { View } from "react-native";
import { Choice, ChoiceRow } from "@/ui/Choices";

interface GroupTabsProps {
  groups: { id: number; name: string }[];
  /**
   * If undefined or not among the groups, no tab is marked.
   */
  chosenId?: number;
  onChoose(id: number): void;
}

/** The groups of a catalog, one of which is shown. */
export const GroupTabs = ({ groups, chosenId, onChoose }: GroupTabsProps) => (
  <View accessibilityRole="tablist" style={{ marginLeft: 4 }}>
    <ChoiceRow>
      {groups.map(({ id, name }) => (
        <Choice
          key={id}
          role="tab"
          title={name}
          isChosen={id === chosenId}
          onPress={() => onChoose(id)}
        />
      ))}
    </ChoiceRow>
  </View>
);
