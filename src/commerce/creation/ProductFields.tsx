import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Button, ButtonRow } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { lumoCatalog } from "../catalog/lumoCatalog";
import { ActorChoice } from "./ActorChoice";
import { LinkImport, type PartProps, Pictures, SellingPoint, Styles } from "./CreationFields";
import { LocaleOptions } from "./CreationOptions";

/** The form of the tool for any product: its pictures first, then one step after the other. */
export function ProductFields({ page }: PartProps) {
  const isSource = useStore(page.page, (state) => state.isSource);
  const step = useStore(page.page, (state) => state.step);
  if (isSource) return <Source page={page} />;
  if (step === 2) return <ActorChoice page={page} />;
  if (step === 3) return <Script page={page} />;
  return (
    <>
      <Pictures page={page} />
      <LocaleOptions isRow page={page} language="目标语言" />
      <SellingPoint page={page} />
      <Styles page={page} />
    </>
  );
}

const way = [
  { icon: "upload", title: "上传商品图" },
  { icon: "spark", title: "识别商品卖点" },
  { icon: "film", title: "生成带货视频" },
];

function Source({ page }: PartProps) {
  const { link } = useTheme();
  return (
    <>
      <View style={styles.intro}>
        <View style={styles.words}>
          <Text kind="section">选择商品图来源</Text>
          <Text kind="note">用于识别商品卖点，生成带货视频。</Text>
        </View>
        <ShippedPicture
          picture={require("../../../assets/lumo-product.png")}
          style={styles.picture}
        />
      </View>
      <Pictures hero page={page} />
      <LinkImport page={page} />
      <View style={styles.way}>
        {way.map(({ icon, title }) => (
          <View key={title} style={styles.mark}>
            <UIIcon name={icon} size={22} color={link} />
            <Text kind="note">{title}</Text>
          </View>
        ))}
      </View>
    </>
  );
}

const { markets, languages } = lumoCatalog.localization;

function Script({ page }: PartProps) {
  const form = useStore(page.store, (state) => state.form);
  const isCopied = useStore(page.page, (state) => state.isScriptCopied);
  const isLocked = useLocked(page);
  const { raised } = useTheme();
  const { confirmedScript, sampleId, targetMarket, targetLang, duration, ratio } = form;
  const sample = page.place.samples.find(({ id }) => id === sampleId);
  const chips = [
    markets.find(({ value }) => value === targetMarket)?.name,
    languages.find(({ value }) => value === targetLang)?.name,
    duration ? `${duration}s` : "",
    ratio,
  ];
  return (
    <View style={styles.part}>
      <Text kind="section">{sample?.name ?? "脚本确认"}</Text>
      <View style={styles.chips}>
        {chips.filter(Boolean).map((chip) => (
          <Text key={chip} kind="note" style={[styles.chip, { backgroundColor: raised }]}>
            {chip}
          </Text>
        ))}
      </View>
      <Field
        multiline
        label="带货脚本"
        placeholder="填写本次视频使用的脚本"
        value={confirmedScript}
        editable={!isLocked}
        style={styles.script}
        onChangeText={page.editScript}
      />
      <ButtonRow>
        <Button
          title={isCopied ? "已复制" : "复制"}
          label="复制脚本"
          disabled={isLocked || confirmedScript.trim() === ""}
          onPress={page.copyScript}
        />
        <Button
          title="✦ AI生成"
          label="AI生成脚本"
          disabled={isLocked}
          onPress={() => page.openCopy("script", "script")}
        />
      </ButtonRow>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 10 },
  intro: { flexDirection: "row", alignItems: "center", gap: 12 },
  words: { flex: 1, gap: 10 },
  picture: { width: 76, height: 76 },
  way: { flexDirection: "row", paddingVertical: 12 },
  mark: { flex: 1, alignItems: "center", gap: 8 },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  chip: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: radii.control },
  script: { minHeight: 400 },
});
