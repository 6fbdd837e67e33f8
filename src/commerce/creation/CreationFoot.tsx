import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Gradient } from "@/ui/Gradient";
import { lumoPalette } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { Rested } from "../sheets/Rested";
import type { CreationForm } from "./creationForm";
import type { CreationPage } from "./creationPage";
import type { CreationPlace } from "./creationPlace";
import { missingIn, missingMaterial } from "./missing";
import { quotePayload } from "./quotePayload";

/** The way on, beside how the film is to be. */
export function CreationFoot({ page }: { page: CreationPage }) {
  const step = useStore(page.page, (state) => state.step);
  const isSource = useStore(page.page, (state) => state.isSource);
  const wayOn = useWayOn(page);
  const hasOptions = !page.place.tool.isGuided || (!isSource && step === 2);
  return (
    <Rested style={styles.foot}>
      {wayOn.missing && (
        <Text kind="note" style={styles.missing}>
          {wayOn.missing}
        </Text>
      )}
      <View style={styles.row}>
        {hasOptions && <OptionsButton page={page} />}
        <MainButton page={page} {...wayOn} />
      </View>
    </Rested>
  );
}

function optionsText(place: CreationPlace, form: CreationForm): string {
  if (place.isTemplateTool) return form.resolution || "清晰度";
  const model = place.catalogModels.find(({ id }) => id === form.nativeModelId);
  const duration = form.duration ? `${form.duration}s` : "";
  const size = [duration, form.ratio].filter(Boolean).join("  ·  ");
  return [model?.name, size].filter(Boolean).join("\n");
}

function OptionsButton({ page }: { page: CreationPage }) {
  const form = useStore(page.store, (state) => state.form);
  const isWaiting = useWaiting(page);
  return (
    <Touch
      label="生成参数"
      disabled={isWaiting}
      style={styles.options}
      onPress={() => page.show("params")}
    >
      <Text kind="small" tone="ink" numberOfLines={2}>
        {optionsText(page.place, form)}
        {"  ⌃"}
      </Text>
    </Touch>
  );
}

interface WayOn {
  title: string;
  label?: string;
  /** What the user has to do first. */
  missing?: string;
  go(): void;
}

function useWayOn(page: CreationPage): WayOn {
  const { place } = page;
  const form = useStore(page.store, (state) => state.form);
  const step = useStore(page.page, (state) => state.step);
  const isSource = useStore(page.page, (state) => state.isSource);
  const order = quotePayload(place, form);
  const material = missingMaterial(place, order);
  if (isSource) {
    // What else is missing is written from the pictures.
    const missing = form.files.length === 0 ? material : undefined;
    return { title: "下一步", missing, go: page.advanceSource };
  }
  if (place.tool.isGuided && step < 3) {
    const title = step === 1 ? "下一步" : "生成脚本";
    return { title, missing: material, go: page.advanceProduct };
  }
  const missing = missingIn(place, order);
  return { title: "生成", label: "查看生成报价", missing, go: page.getQuote };
}

function MainButton({ page, title, label = title, missing, go }: WayOn & { page: CreationPage }) {
  const isRead = useStore(page.store, ({ ready }) => ready);
  const isWaiting = useWaiting(page);
  const isOff = missing !== undefined || !isRead || isWaiting;
  return (
    <Touch label={label} disabled={isOff} faded={false} style={styles.main} onPress={go}>
      {!isOff && <Gradient from={lumoPalette.mint} to={lumoPalette.mintEnd} direction="right" />}
      <Text kind="section" tone={isOff ? "faint" : "onPrimary"}>
        {title}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 14, paddingVertical: 10 },
  missing: { textAlign: "center" },
  row: { flexDirection: "row", gap: 12 },
  options: {
    flex: 1,
    minHeight: 48,
    justifyContent: "center",
    paddingHorizontal: 16,
    borderRadius: 24,
    backgroundColor: lumoPalette.surface,
  },
  main: {
    flex: 1,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
    overflow: "hidden",
    backgroundColor: lumoPalette.disabled,
  },
});
