import { StyleSheet, View } from "react-native";
import { Choice } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { type ActorSelection, actorOptions, longestActorDescription } from "../lumoActors";

interface ActorTraitsProps {
  selection: ActorSelection;
  onChange(selection: ActorSelection): void;
}

/** What an actor is to look like. */
export const ActorTraits = ({ selection, onChange }: ActorTraitsProps) => (
  <>
    {actorOptions.map(({ code, label, values }) => (
      <View key={code} style={styles.trait}>
        <Text kind="section">{label}</Text>
        <View accessibilityRole="radiogroup" style={styles.values}>
          {values.map(({ val, name }) => (
            <Choice
              key={val}
              title={name}
              label={`${label} ${name}`}
              isChosen={selection[code] === val}
              onPress={() => onChange({ ...selection, [code]: val })}
            />
          ))}
        </View>
      </View>
    ))}
    <Field
      multiline
      label="补充外观描述"
      isTitled
      placeholder="例如：冷白皮，大波浪发型"
      maxLength={longestActorDescription}
      value={selection.description}
      onChangeText={(description) => onChange({ ...selection, description })}
    />
  </>
);

const styles = StyleSheet.create({
  trait: { gap: 8 },
  values: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
