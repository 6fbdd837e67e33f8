/*
 * Shows one example with its picture and prompt, and offers to edit the prompt or to generate from
 * it at once. Both ways copy the prompt and the example's id into the flow's form and close the
 * sheet; generating then calls on to the page. While the flow is locked the form is left alone,
 * and generating only closes the sheet before it calls on.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { MainButton } from "@/paid/MainButton";
import { useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button, ButtonRow } from "@/ui/Button";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { SheetHead } from "@/ui/overlays/SheetHead";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import type { CharacterFlow } from "../character/characterFlow";
import type { CharacterExample } from "../photoAvatarCatalog";

interface ExampleSheetProps {
  flow: CharacterFlow;
  /**
   * Without one the sheet has neither a name nor any content.
   */
  example?: CharacterExample;
  onClose(): void;
  onGenerate(): unknown;
}

/** Comes up with a description and what came of it. */
export function ExampleSheet({ flow, example, onClose, onGenerate }: ExampleSheetProps) {
  const isLocked = useLocked(flow);
  const { height } = useWindowSize();
  function edit() {
    // The id goes along with the prompt in one edit, so the form never holds the words of one
    // example with the id of another. Closing doesn't depend on this check.
    if (example) flow.edit({ prompt: example.prompt, exampleId: example.id });
    onClose();
  }
  function generate() {
    // What was ordered before is shown first, and keeps its description.
    if (isLocked) onClose();
    else edit();
    // Has to come after the edit: it passes nothing on, so a call before it would find the former
    // prompt in the form.
    onGenerate();
  }
  return (
    <Sheet name={example?.name} closeLabel="关闭角色案例" onClose={onClose}>
      {example && (
        <View style={styles.column}>
          <SheetHead title={example.name} closeLabel="关闭案例描述" onClose={onClose} />
          <View style={styles.picture}>
            <OrlimCover url={example.imageUrl} height={250} />
          </View>
          <Text kind="section">角色描述词</Text>
          <ScrollView style={{ maxHeight: height * 0.28 }}>
            <Text>{example.prompt}</Text>
          </ScrollView>
          <ButtonRow>
            <Button title="编辑" label="编辑角色案例" disabled={isLocked} onPress={edit} />
            <MainButton flow={flow} title="生成同款" onPress={generate} />
          </ButtonRow>
        </View>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, padding: 16 },
  picture: { width: 188, alignSelf: "center", borderRadius: radii.card, overflow: "hidden" },
});
