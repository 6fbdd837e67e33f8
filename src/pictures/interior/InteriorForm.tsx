import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Button } from "@/ui/Button";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { EditFlow } from "../edits/editFlow";
import { interior } from "./interior";
import type { InteriorOptions } from "./interiorOptions";

const samples = require("../../../assets/orlim-apk/interior/upload-samples.png");

interface InteriorFormProps {
  flow: EditFlow;
  options: InteriorOptions;
  disabled: boolean;
}

/** The photo, and its new style: one of the scene's, or in the user's own words. */
export function InteriorForm({ flow, options, disabled }: InteriorFormProps) {
  const { sceneId, styleId, custom, prompt } = options;
  const scenes = interior.materialCategoryList;
  const { detailList = [] } = scenes.find(({ id }) => id === sceneId) ?? {};
  const change = (wanted: Partial<InteriorOptions>) =>
    flow.edit({ nativeOptions: { ...options, ...wanted } });
  return (
    <>
      <PlacePhoto flow={flow} disabled={disabled} />
      <View style={styles.heading}>
        <Text kind="section">选择设计风格</Text>
        <View accessibilityRole="tablist" style={styles.tabs}>
          {[false, true].map((isOwn) => (
            <Choice
              key={`${isOwn}`}
              role="tab"
              title={isOwn ? "自定义" : "参考风格"}
              isChosen={custom === isOwn}
              disabled={disabled}
              onPress={() => change({ custom: isOwn })}
            />
          ))}
        </View>
      </View>
      {custom ? (
        <>
          <View style={styles.margin}>
            <Field
              label="自定义装修风格"
              placeholder="例如：欧式风格，墙角放着实木的雕花大床，挂着蓝色的窗帘"
              multiline
              editable={!disabled}
              value={prompt}
              style={styles.field}
              onChangeText={(text) => change({ prompt: text })}
            />
          </View>
          <ChoiceRow>
            <Text kind="small" style={styles.hint}>
              ✦ 试一试
            </Text>
            {detailList.map((style) => (
              <Choice
                key={style.id}
                title={style.name}
                label={`使用风格描述 ${style.name}`}
                isChosen={style.id === styleId && prompt === style.prompt}
                disabled={disabled}
                onPress={() => change({ styleId: style.id, prompt: style.prompt })}
              />
            ))}
          </ChoiceRow>
        </>
      ) : (
        <ChoiceRow>
          {detailList.map((style) => (
            <Choice
              key={style.id}
              title={style.name}
              label={`装修风格 ${style.name}`}
              isChosen={style.id === styleId}
              disabled={disabled}
              style={styles.style}
              onPress={() => change({ styleId: style.id })}
            >
              <OrlimCover url={style.imageUrl} height={72} />
            </Choice>
          ))}
        </ChoiceRow>
      )}
    </>
  );
}

/** The photo of the place. A tap shows what a good one looks like, and the ways to another. */
function PlacePhoto({ flow, disabled }: Pick<InteriorFormProps, "flow" | "disabled">) {
  const [isAsking, setAsking] = useState(false);
  const source = useStore(flow.store, ({ form }) => form.source);
  const { surface, muted } = useTheme();
  const width = usePageWidth() - 32;
  const { photo } = flow;
  async function pick(take: () => Promise<boolean>) {
    setAsking(false);
    if (await take()) photo.upload();
  }
  return (
    <>
      <Touch
        label="上传装修照片"
        disabled={disabled}
        faded={false}
        style={[styles.photo, { backgroundColor: surface }]}
        onPress={() => setAsking(true)}
      >
        <ChosenPhoto
          flow={flow}
          file={source}
          label="装修照片"
          fit="contain"
          gone={<Text>原照片无法读取，点按更换</Text>}
          empty={
            <>
              <UIIcon name="upload" size={34} color={muted} />
              <Text>请上传毛坯房或庭院照片</Text>
              <Text kind="note">支持png、jpg格式</Text>
            </>
          }
        />
      </Touch>
      <Sheet
        name={isAsking ? "upload" : undefined}
        closeLabel="关闭装修弹层"
        onClose={() => setAsking(false)}
      >
        <View style={styles.sheet}>
          <Text kind="section">上传图片示例</Text>
          <View
            accessible
            accessibilityRole="image"
            accessibilityLabel="主体内容完整、主体无遮挡、图片清晰的上传示例"
          >
            <ShippedPicture picture={samples} style={{ width, height: (width * 1332) / 2010 }} />
          </View>
          <View style={styles.ways}>
            <View style={styles.camera}>
              <Button title="直接拍摄" onPress={() => pick(photo.photograph)} />
            </View>
            <View style={styles.library}>
              <Button kind="main" title="相册选择" onPress={() => pick(photo.choose)} />
            </View>
          </View>
        </View>
      </Sheet>
    </>
  );
}

const styles = StyleSheet.create({
  photo: {
    height: 270,
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    marginHorizontal: 12,
    borderRadius: radii.card,
    overflow: "hidden",
  },
  heading: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 12,
  },
  tabs: { flexDirection: "row", gap: 8 },
  margin: { marginHorizontal: 12 },
  field: { minHeight: 58, maxHeight: 160 },
  hint: { alignSelf: "center" },
  style: { width: 80, paddingTop: 2, paddingHorizontal: 2, paddingBottom: 6 },
  sheet: { gap: 16, padding: 16, paddingTop: 20 },
  ways: { flexDirection: "row", gap: 10 },
  camera: { flex: 1 },
  library: { flex: 2 },
});
