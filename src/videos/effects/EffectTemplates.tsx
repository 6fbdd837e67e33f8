/*
 * Lets the user look through a tool's templates and choose one. A tap on a tile, in the strip or
 * in the library, only sets which sample the preview shows; the form changes when the preview's
 * button is pressed. Strip and library share the same group and tabs, so a switch in one shows in
 * the other. The chosen id lives in the flow's store, while the open library, the shown sample and
 * the group are state of this component.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { PartHeading } from "../page/FormPart";
import type { EffectFlow } from "./effectFlow";
import { effectTool, findEffect } from "./effectTools";
import { effectWords } from "./effectWords";
import { SamplePreview, type ShownSample } from "./SamplePreview";
import { SampleStrip } from "./SampleStrip";
import { SampleTile } from "./SampleTile";
import { sampleMedia } from "./sampleMedia";

/** The templates of a tool, in a row and all at once; each plays before it is taken. */
export function EffectTemplates({ flow }: { flow: EffectFlow }) {
  const { profileId } = flow;
  const { groups } = effectTool(profileId);
  const words = effectWords[profileId];
  const effectId = useStore(flow.store, ({ form }) => form.effectId);
  const [group, setGroup] = useGroup(groups, effectId);
  const [isOpen, setOpen] = useState(false);
  const [shown, show] = useState<ShownSample>();
  const chosen = findEffect(effectId, profileId);
  const items = (group?.items ?? []).map((item) => ({ ...item, ...sampleMedia(item.id) }));
  // With a single group this is false, and the library shows a hint in place of the tabs.
  const tabs = groups.length > 1 && (
    <ChoiceRow>
      {groups.map((one) => (
        <Choice
          key={one.id}
          role="tab"
          title={one.title}
          isChosen={one === group}
          onPress={() => setGroup(one)}
        />
      ))}
    </ChoiceRow>
  );
  // Half of the width without 16 points, in the shape 3 to 4: a page of 400 gives 192 across and a
  // height of 256.
  const tileHeight = ((usePageWidth() - 16) * 0.5 * 4) / 3;
  // Made once but placed in one of two spots: in the foot of the library while that is open,
  // otherwise in the page.
  const preview = (
    <SamplePreview
      flow={flow}
      sample={shown}
      words={words.preview}
      player={words.player}
      onUse={({ id }) => {
        // Choosing closes the library as well. The preview then calls onClose itself, which clears
        // the shown sample.
        flow.selectEffect(id);
        setOpen(false);
      }}
      onClose={() => show(undefined)}
    />
  );
  // The key on the strip makes a new one for each group, so no scroll position is carried over.
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <PartHeading
          icon="spark"
          title={words.heading}
          note={words.note ?? (chosen ? `已选择 ${chosen.title}` : "点击选择模版")}
        />
        <Button kind="link" title={words.all} label="全部模版" onPress={() => setOpen(true)} />
      </View>
      {tabs}
      <SampleStrip key={group?.id} samples={items} chosenId={effectId} onPress={show} />
      <ListOverlay
        visible={isOpen}
        title={words.library}
        backLabel={words.back}
        onBack={() => setOpen(false)}
        columns={2}
        top={<View style={styles.tabs}>{tabs || <Text kind="note">点按模版可先看成片</Text>}</View>}
        entries={items}
        keyOf={({ id }) => String(id)}
        show={(item) => (
          <SampleTile
            {...item}
            isChosen={item.id === effectId}
            height={tileHeight}
            onPress={() => show(item)}
          />
        )}
        foot={isOpen && preview}
      />
      {!isOpen && preview}
    </View>
  );
}

type Groups = ReturnType<typeof effectTool>["groups"];

/** The group on show: the first that holds the chosen template, until the user looks into another one. */
function useGroup(groups: Groups, effectId: number) {
  const holding = () => groups.find(({ items }) => items.some(({ id }) => id === effectId));
  // The effectId is kept beside the group to tell for which choice the group was set. Without any
  // groups this is undefined, which the list of items above allows for.
  const [view, setView] = useState(() => ({ effectId, group: holding() ?? groups[0] }));
  // Setting state during render is fine here: the stored id then equals the new one, so the
  // condition fails on the next pass. A template that no group holds leaves the view where it is.
  if (view.effectId !== effectId) setView({ effectId, group: holding() ?? view.group });
  return [view.group, (group: Groups[number]) => setView({ effectId, group })] as const;
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  heading: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingLeft: 12,
    // The link's own edge lies outside.
    marginRight: -9,
  },
  tabs: { marginHorizontal: -8, paddingBottom: 12 },
});
