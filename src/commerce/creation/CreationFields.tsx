import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ArchivedVideoPlayer } from "@/library/ArchivedVideoPlayer";
import { useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { lumoCatalog } from "../catalog/lumoCatalog";
import { Heading } from "../sheets/Heading";
import { PhotoTray } from "../sheets/PhotoTray";
import { StyleGallery } from "../sheets/StyleGallery";
import { ActorChoice } from "./ActorChoice";
import { LocaleOptions } from "./CreationOptions";
import type { CreationPage } from "./creationPage";

export interface PartProps {
  page: CreationPage;
}

/** What the product or the shop looks like. */
export function Pictures({ page, hero }: PartProps & { hero?: boolean }) {
  const files = useStore(page.store, ({ form }) => form.files);
  const { place, scope } = page;
  const label = place.tool.shows === "shop" ? "店铺图片" : "商品图片";
  return (
    <View style={styles.part}>
      {!hero && <Heading required title={label} />}
      <PhotoTray
        hero={hero}
        accountId={scope.accountId}
        teamId={scope.teamId}
        files={files}
        label={label}
        maxCount={place.tool.mostPictures}
        onAdd={() => page.pick("images")}
        onRemove={page.dropPicture}
      />
    </View>
  );
}

export function SellingPoint({ page }: PartProps) {
  const { sellingPoint, files } = useStore(page.store, ({ form }) => form);
  const isLocked = useLocked(page);
  const { template } = page.place;
  const isTemplateForeign = !!template?.selling_point && files.length > 0 && sellingPoint === "";
  return (
    <View style={styles.part}>
      <Heading
        required
        title="商品卖点"
        action="✦ AI生成"
        onPress={() => page.openCopy("selling")}
      />
      <Field
        multiline
        label="商品卖点"
        placeholder="输入商品的核心卖点、适用人群、使用场景、优惠信息等…"
        value={sellingPoint}
        editable={!isLocked}
        onChangeText={
          page.place.tool.isGuided ? page.editSelling : (text) => page.edit({ sellingPoint: text })
        }
      />
      {isTemplateForeign && (
        <Text kind="note">模版自带的卖点只适合原来的商品，请写上您这件商品的卖点。</Text>
      )}
    </View>
  );
}

/** The films that the new one can follow. */
export function Styles({ page }: PartProps) {
  const sampleId = useStore(page.store, ({ form }) => form.sampleId);
  const { tool, samples } = page.place;
  if (samples.length === 0) return null;
  return (
    <StyleGallery
      title={tool.samplesTitle}
      samples={samples}
      selected={sampleId}
      categories={tool.follows === "clothes" ? lumoCatalog.fashionCategories : undefined}
      onSelect={(id) => page.edit({ sampleId: id })}
      onPlay={page.play}
    />
  );
}

const linkWords = {
  pictures: { hint: "粘贴抖音商品链接或分享文案", action: "提取商品图" },
  film: { hint: "粘贴抖音视频链接或分享文案", action: "提取参考视频" },
};

/** Brings what a shared link shows into the form. */
export function LinkImport({ page }: PartProps) {
  const link = useStore(page.page, (state) => state.link);
  const isLocked = useLocked(page);
  const { imports } = page.place.tool;
  if (!imports) return null;
  const words = linkWords[imports];
  return (
    <View style={styles.part}>
      <Field
        label={words.hint}
        placeholder={words.hint}
        value={link}
        maxLength={4096}
        autoCapitalize="none"
        editable={!isLocked}
        onChangeText={page.setLink}
      />
      <Button
        title={words.action}
        disabled={isLocked || link.trim() === ""}
        onPress={page.importLink}
      />
    </View>
  );
}

/** The form of the tools that ask for everything at once. */
export function PlainFields({ page }: PartProps) {
  const { asks, asksMarket } = page.place.tool;
  return (
    <>
      <Pictures page={page} />
      {asks.includes("reference") && <Reference page={page} />}
      {asks.includes("sellingPoint") && <SellingPoint page={page} />}
      <Styles page={page} />
      {asksMarket.includes("page") && <LocaleOptions page={page} language="视频语言" />}
      <ActorChoice page={page} />
    </>
  );
}

/** The film that is to be made again with another product. */
function Reference({ page }: PartProps) {
  const file = useStore(page.store, ({ form }) => form.slots.reference);
  const isShown = useStore(page.page, (state) => state.isReferenceShown);
  const { surface, link } = useTheme();

  function remove() {
    page.removeSlot("reference");
    page.showReference(false);
  }

  return (
    <View style={styles.part}>
      <Heading required title="参考视频" />
      {file ? (
        <>
          <Text tone="ink" numberOfLines={1}>
            {file.name}
          </Text>
          {isShown ? (
            <ArchivedVideoPlayer key={file.id} accountId={page.scope.accountId} file={file} />
          ) : (
            <Button title="播放参考视频" icon="play" onPress={() => page.showReference(true)} />
          )}
          <Button title="移除参考视频" onPress={remove} />
        </>
      ) : (
        <Touch
          label="选择参考视频"
          style={[styles.empty, { backgroundColor: surface }]}
          onPress={() => page.pick("reference")}
        >
          <UIIcon name="video" size={26} color={link} />
          <Text kind="small">选择参考视频</Text>
        </Touch>
      )}
      <LinkImport page={page} />
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 10 },
  empty: {
    height: 120,
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    borderRadius: radii.card,
  },
});
