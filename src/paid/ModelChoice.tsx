import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { type ToolFlow, useWaiting } from "./toolControls";

export interface Model {
  id: string;
  name: string;
}

interface ModelRowProps {
  models: Model[];
  modelId: string;
  label: string;
  disabled: boolean;
  onPress(): void;
}

/** The model that a quote is for, and the way to another one. */
export function ModelRow({ models, modelId, ...row }: ModelRowProps) {
  const { raised } = useTheme();
  // A model that was withdrawn has no name any more.
  const name = models.find(({ id }) => id === modelId)?.name ?? modelId;
  return (
    <Group style={{ backgroundColor: raised }}>
      <Row title={name} value="更换" {...row} />
    </Group>
  );
}

interface ModelListProps {
  flow: Pick<ToolFlow, "steps">;
  title: string;
  models: Model[];
  modelId: string;
  /** Stands before the name in a row's label. */
  kind: string;
  onChoose(id: string): void;
}

/** All models to choose from, in a sheet. */
export function ModelList({ flow, title, models, modelId, kind, onChoose }: ModelListProps) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  return (
    <View style={styles.column}>
      <Text kind="section" style={styles.margin}>
        {title}
      </Text>
      {error !== "" && (
        <View style={styles.margin}>
          <Notice text={error} />
        </View>
      )}
      <ScrollView accessibilityRole="radiogroup" style={styles.list}>
        {models.map(({ id, name }) => (
          <Row
            key={id}
            title={name}
            label={kind + name}
            selected={id === modelId}
            disabled={isWaiting}
            onPress={() => onChoose(id)}
          />
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, paddingTop: 20, paddingBottom: 12 },
  margin: { marginHorizontal: 16 },
  list: { flexShrink: 1 },
});
