/*
 * Lets someone describe a character in words, with a reference picture if they like, and start its
 * generation. The prompt and the reference live in the flow's form, while the components keep only
 * which example is open and which example tab is shown. Pressing an example opens it in a sheet
 * that can write its prompt into the same form. The button at the foot and the one in the sheet
 * both end in the same callback, which finds its input in the flow.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { MainButton } from "@/paid/MainButton";
import { useLocked } from "@/paid/toolControls";
import { typedScript } from "@/sounds/clones/records/voiceFields";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { CharacterFlow } from "../character/characterFlow";
import { type CharacterExample, exampleGroups, photoAvatarConfig } from "../photoAvatarCatalog";
import { CharacterTile, tileGap, tileMargin, useTileSize } from "./CharacterTile";
import { ExampleSheet } from "./ExampleSheet";
import { GroupTabs } from "./GroupTabs";

interface CharacterViewProps {
  flow: CharacterFlow;
  onBack(): void;
  /**
   * Gets no arguments, so whatever is to be generated has to be in the flow's form before this is
   * called.
   */
  onGenerate(): unknown;
}

/** Describes someone who is to be painted, and then to speak. */
export function CharacterView({ flow, onBack, onGenerate }: CharacterViewProps) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const error = useStore(flow.steps.state, (state) => state.error);
  // While the flow is locked the prompt can be read but not changed, and no reference can be
  // added. The examples stay open to view; their sheet looks at the lock itself.
  const disabled = useLocked(flow);
  // Serves both as the content of the example sheet and as its switch: a pressed tile sets it, and
  // closing sets it back to undefined.
  const [example, showExample] = useState<CharacterExample>();
  return (
    <Page
      title="AI生成角色"
      backLabel="返回角色选择"
      onBack={onBack}
      foot={
        <View style={styles.foot}>
          <Notice text={error} />
          <MainButton flow={flow} title="立即生成" onPress={onGenerate} />
        </View>
      }
    >
      <Examples onPress={showExample} />
      <View style={styles.column}>
        <Section title="请输入角色描述词">
          <Group style={styles.card}>
            <Field
              label="角色描述词"
              placeholder={photoAvatarConfig.txtPersonContent}
              value={prompt}
              maxLength={10_000}
              editable={!disabled}
              multiline
              style={styles.field}
              onChangeText={(written) => flow.edit({ prompt: typedScript(written) })}
            />
            <Reference flow={flow} />
          </Group>
        </Section>
      </View>
      <ExampleSheet
        flow={flow}
        example={example}
        onClose={() => showExample(undefined)}
        onGenerate={onGenerate}
      />
    </Page>
  );
}

function Examples({ onPress }: { onPress(example: CharacterExample): void }) {
  // Starts with the first group. Should the catalog have none, the id is undefined, no group is
  // found and the grid stays empty.
  const [groupId, setGroup] = useState(exampleGroups[0]?.id);
  const group = exampleGroups.find(({ id }) => id === groupId);
  // Four tiles to a row, and flatter than the usual ratio. A page 375 wide leaves 375 - 32 - 24 =
  // 319 for them, which makes each 79 wide (79.75 rounded down) and 103 high (102.7 rounded).
  // Rounding the width down keeps the fourth tile from wrapping.
  const size = useTileSize(4, 1.3);
  return (
    <>
      <GroupTabs groups={exampleGroups} chosenId={groupId} onChoose={setGroup} />
      <View style={styles.grid}>
        {group?.characterList.map((example) => (
          <CharacterTile
            key={example.id}
            label={`角色案例 ${example.name}`}
            url={example.imageUrl}
            size={size}
            onPress={() => onPress(example)}
          />
        ))}
      </View>
    </>
  );
}

/** A picture that the character is to resemble. */
function Reference({ flow }: { flow: CharacterFlow }) {
  // Decides three things at once: the picture in the thumbnail, the words beside it and whether
  // there is a button to remove it. That button gets the flow's function bare, so the function
  // must work without being called on the flow.
  const file = useStore(flow.store, ({ form }) => form.referenceFile);
  const { surface, line, muted } = useTheme();
  const choose = async () => {
    // The upload starts only once a photo has been chosen; a falsy answer ends here and leaves the
    // form as it was. The upload isn't awaited, so this handler is done before the upload is.
    if (await flow.photo.choose()) flow.photo.upload();
  };
  return (
    <View style={styles.reference}>
      <Touch
        label="添加参考图"
        disabled={useLocked(flow)}
        style={[styles.thumbnail, { backgroundColor: surface, borderColor: line }]}
        onPress={choose}
      >
        <ChosenPhoto
          flow={flow}
          file={file}
          label="角色参考图"
          empty={<UIIcon name="upload" size={18} color={muted} />}
          gone={<Text kind="tiny">已失效</Text>}
        />
      </Touch>
      <Text kind="small" style={styles.words}>
        {file ? "按此参考图生成" : "添加参考图"}
      </Text>
      {file && <Button kind="link" title="移除" label="移除参考图" onPress={flow.dropReference} />}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { paddingHorizontal: tileMargin },
  grid: { flexDirection: "row", flexWrap: "wrap", gap: tileGap, paddingHorizontal: tileMargin },
  card: { gap: 12, padding: 12 },
  field: { minHeight: 160, paddingHorizontal: 0, borderWidth: 0, backgroundColor: "transparent" },
  reference: { minHeight: 45, flexDirection: "row", alignItems: "center", gap: 12 },
  thumbnail: {
    width: 45,
    height: 45,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radii.control,
    overflow: "hidden",
  },
  words: { flex: 1 },
  foot: { gap: 8, paddingHorizontal: 12, paddingVertical: 12 },
});
