import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import type { LumoModelOption } from "../catalog/catalogRows";
import { lumoCatalog } from "../catalog/lumoCatalog";
import { availableModels } from "./creationForm";
import type { CreationPage } from "./creationPage";
import { OptionRow } from "./OptionRow";

const { markets, languages } = lumoCatalog.localization;

interface LocaleOptionsProps {
  page: CreationPage;
  language: "目标语言" | "视频语言";
  /** There is room for both in one row. */
  isRow?: boolean;
}

/** For whom a film is made. */
export function LocaleOptions({ page, language, isRow }: LocaleOptionsProps) {
  const { targetMarket, targetLang } = useStore(page.store, ({ form }) => form);
  return (
    <View style={isRow ? styles.row : styles.column}>
      <View style={isRow && styles.cell}>
        <OptionRow
          title="目标市场"
          options={markets}
          value={targetMarket}
          onChange={(value) => page.edit({ targetMarket: value })}
        />
      </View>
      <View style={isRow && styles.cell}>
        <OptionRow
          title={language}
          options={languages}
          value={targetLang}
          onChange={(value) => page.edit({ targetLang: value })}
        />
      </View>
    </View>
  );
}

const named = (options: readonly LumoModelOption<string | number>[] = [], unit = "") =>
  options.map(({ val }) => ({ value: String(val), name: `${val}${unit}` }));

/** How long, how wide and by which model. */
export function CreationOptions({ page }: { page: CreationPage }) {
  const { isTemplateTool, tool } = page.place;
  return (
    <View style={styles.column}>
      {isTemplateTool ? <TemplateOptions page={page} /> : <CatalogOptions page={page} />}
      <TeamModels page={page} />
      {tool.asksMarket.includes("parameters") && <LocaleOptions page={page} language="视频语言" />}
    </View>
  );
}

function TemplateOptions({ page }: { page: CreationPage }) {
  const resolution = useStore(page.store, ({ form }) => form.resolution);
  const { template, templateModel } = page.place;
  return (
    <>
      <Text kind="note">
        {template?.duration} 秒 · {template?.scale} · {templateModel?.name}
      </Text>
      <OptionRow
        title="清晰度"
        options={templateModel?.resolution?.map(({ val, name }) => ({ value: val, name })) ?? []}
        value={resolution}
        onChange={(value) => page.edit({ resolution: value })}
      />
    </>
  );
}

function CatalogOptions({ page }: { page: CreationPage }) {
  const { nativeModelId, duration, ratio } = useStore(page.store, ({ form }) => form);
  const { catalogModels } = page.place;
  const model = catalogModels.find(({ id }) => id === nativeModelId);

  function choose(value: string) {
    const chosen = catalogModels.find(({ id }) => String(id) === value);
    page.edit({
      nativeModelId: chosen?.id,
      duration: chosen?.duration[0]?.val,
      ratio: chosen?.scale[0]?.val,
    });
  }

  return (
    <>
      <OptionRow
        title="原版模型"
        options={catalogModels.map(({ id, name }) => ({ value: String(id), name }))}
        value={String(nativeModelId)}
        onChange={choose}
      />
      <OptionRow
        title="时长"
        options={named(model?.duration, " 秒")}
        value={String(duration)}
        onChange={(value) => page.edit({ duration: Number(value) })}
      />
      <OptionRow
        title="画幅"
        options={named(model?.scale)}
        value={ratio}
        onChange={(value) => page.edit({ ratio: value })}
      />
    </>
  );
}

function TeamModels({ page }: { page: CreationPage }) {
  const form = useStore(page.store, (state) => state.form);
  const items = useStore(page.models, (state) => state.items);
  const fitting = availableModels(page.place, form, items ?? []);
  return (
    <OptionRow
      title="Tarvo生成模型"
      options={[
        { value: "", name: "匹配可用模型" },
        ...fitting.map(({ id, name }) => ({ value: id, name })),
      ]}
      value={form.model}
      onChange={(model) => page.edit({ model })}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "flex-start", gap: 8 },
  cell: { flex: 1 },
  column: { gap: 10 },
});
