/*
 * Lets the user write the prompt, attach a reference picture and ask for the price, in a popup at
 * the foot of the page. Whether it is wanted is kept in the page's store, and what is typed goes
 * straight into the flow's form, so closing the popup loses no text. From there getQuote takes
 * over, and the quote sheet shows the price.
 */
import { Keyboard, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { CostRules } from "@/paid/CostRules";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { Popup } from "@/ui/overlays/Popup";
import { PromptField } from "@/ui/PromptField";
import { usePageWidth } from "@/ui/pageWidth";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { ComposerActions } from "../ComposerActions";
import { ReferenceRow } from "../ReferenceRow";
import { useUncovered } from "../useUncovered";
import type { PosterFlow } from "./posterFlow";
import type { PosterPartProps } from "./posterPage";
import { posterTool } from "./posterTool";

interface PosterComposerProps extends PosterPartProps {
  onBilling(): void;
}

export function PosterComposer(props: PosterComposerProps) {
  const { flow, page } = props;
  const isComposing = useStore(page.store, (state) => state.isComposing);
  // A picked picture covers the page with its own preview, so the editor has to step aside until
  // the pick is dropped or used.
  const isPicking = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  // Being covered hides the popup without touching isComposing. Only closing it calls
  // compose(false), so the editor comes back by itself once nothing lies over it.
  const isUncovered = useUncovered(flow) && !isPicking;
  return (
    <Popup
      place="foot"
      visible={isComposing && isUncovered}
      closeLabel="收起海报编辑器"
      onClose={() => page.compose(false)}
    >
      <Editor {...props} />
    </Popup>
  );
}

function Editor({ flow, onBilling }: PosterComposerProps) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  // One lock serves the text field, the reference row and the generate button, so the form can't
  // change in one place while another is blocked.
  const isLocked = useLocked(flow);
  const { surface } = useTheme();
  return (
    <View style={[styles.box, { width: usePageWidth() - 24, backgroundColor: surface }]}>
      <PosterReference flow={flow} />
      <PromptField
        label="海报描述"
        placeholder="海报设计"
        value={prompt}
        maxLength={10_000}
        editable={!isLocked}
        takesFocus
        onChange={flow.write}
      />
      <ModelNotice flow={flow} noun={posterTool.noun} />
      <BusyLine flow={flow} />
      <ComposerActions
        prompt={prompt}
        options={{ text: "3:4", label: "海报参数 3:4", onPress: Keyboard.dismiss }}
        disabled={isLocked}
        generateLabel="生成海报"
        onGenerate={() => flow.getQuote()}
      />
      <CostRules onBilling={onBilling} />
    </View>
  );
}

/** The picture that the poster is made around. */
function PosterReference({ flow }: { flow: PosterFlow }) {
  // With no reference the row offers to add one and has no remove action, since drop is then
  // undefined.
  const reference = useStore(flow.store, ({ form }) => form.reference);
  const { muted } = useTheme();
  return (
    <ReferenceRow
      label={reference ? "更换海报参考图" : "添加海报参考图"}
      disabled={useLocked(flow)}
      onPress={flow.photo.choose}
      drop={reference && { title: "移除", label: "移除海报参考图", onPress: flow.dropReference }}
    >
      <ChosenPhoto
        flow={flow}
        file={reference}
        label="海报参考图"
        empty={<UIIcon name="plus" size={20} color={muted} />}
      />
    </ReferenceRow>
  );
}

const styles = StyleSheet.create({
  box: { gap: 12, paddingHorizontal: 16, paddingTop: 18, borderRadius: radii.sheet },
});
