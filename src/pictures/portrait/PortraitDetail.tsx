import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { BusyLine } from "@/paid/BusyLine";
import { CostRules } from "@/paid/CostRules";
import { useFormLock } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { usePageWidth } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import type { PortraitFlow } from "./portraitFlow";
import type { PortraitPage, PortraitViewProps } from "./portraitPage";

/** One style, and the photo that it is for. */
export function PortraitDetail({ flow, page, onBack, onBilling }: PortraitViewProps) {
  const template = useStore(page.store, (state) => state.template);
  const width = usePageWidth();
  const lock = useFormLock(flow);
  return (
    <Page
      title=""
      backLabel="返回写真列表"
      onBack={onBack}
      corner={<HeaderButton title="创作记录" onPress={() => page.showRecords(true)} />}
      place={page.places.detail}
      foot={
        <View style={styles.foot}>
          <BusyLine flow={flow} />
          <CostRules onBilling={onBilling} />
          <Button kind="main" title="立即制作" {...lock} onPress={flow.getQuote} />
        </View>
      }
    >
      <View style={[styles.cover, { width: width * 0.78 }]}>
        <OrlimCover url={template?.imageUrl} height={width} />
      </View>
      <Text style={styles.hint}>请添加一张照片</Text>
      <PhotoBox flow={flow} page={page} disabled={lock.disabled} />
    </Page>
  );
}

interface PhotoBoxProps {
  flow: PortraitFlow;
  page: PortraitPage;
  disabled: boolean;
}

function PhotoBox({ flow, page, disabled }: PhotoBoxProps) {
  const source = useStore(flow.store, ({ form }) => form.source);
  const photo = useStore(page.store, (state) => state.photo);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="添加写真照片"
      disabled={disabled}
      style={({ pressed }) => [styles.photo, pressed && styles.pressed]}
      onPress={() => page.showSheet("notice")}
    >
      {photo !== "" && <Picture address={photo} style={StyleSheet.absoluteFill} />}
      {source && (
        <CloudImagePreview
          accountId={flow.accountId}
          teamId={source.workspaceId}
          fileId={source.id}
          file={source}
          fit="cover"
          label="写真原照片"
        />
      )}
      {!source && photo === "" && <UIIcon name="upload" size={24} color={orlim.muted} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
  cover: { alignSelf: "center" },
  hint: { color: orlim.secondary, fontSize: 14, textAlign: "center" },
  photo: {
    width: 70,
    height: 70,
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    overflow: "hidden",
    backgroundColor: orlim.raised,
  },
  pressed: { opacity: 0.75 },
});
