/*
 * Shows the chosen portrait style large, with a box for the user's photo below it and the button
 * that asks for a quote at the foot. The page store holds the template, the local photo and the
 * sheets, while the flow's form holds the photo's cloud file. Both the box and the button obey the
 * same lock.
 */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/cloud/CloudImagePreview";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { OrlimCover } from "@/ui/OrlimCover";
import { orlim } from "@/ui/palettes";
import { BusyLine } from "@/ui/tool/BusyLine";
import { CostRules } from "@/ui/tool/CostRules";
import { RecordsButton } from "@/ui/tool/RecordsButton";
import { ToolButton } from "@/ui/tool/ToolButton";
import { ToolPage } from "@/ui/tool/ToolPage";
import { useLasting, useLocked } from "@/ui/tool/toolControls";
import { UIIcon } from "@/ui/UIIcon";
import type { PortraitViewProps } from "./ApkPortraitScreen";
import type { PortraitFlow } from "./portraitFlow";
import type { PortraitPage } from "./portraitPage";

/** One style, and the photo that it is for. */
export function PortraitDetail({ flow, page, onBack, onBilling }: PortraitViewProps) {
  const template = useStore(page.store, (state) => state.template);
  // Capped at 430 so that the cover doesn't grow without limit on wide windows. A window of 390
  // gives a cover of 304.2 by 390, and one of 800 gives 335.4 by 430.
  const width = Math.min(useWindowSize().width, 430);
  const isLocked = useLocked(flow);
  // Affects only the look of the main button; its disabled state follows the lock directly.
  const isFaded = useLasting(isLocked, 300);
  return (
    <ToolPage
      title=""
      backLabel="返回写真列表"
      onBack={onBack}
      corner={<RecordsButton onPress={() => page.showRecords(true)} />}
      place={page.places.detail}
      foot={
        <View style={styles.foot}>
          <BusyLine flow={flow} />
          <CostRules onBilling={onBilling} />
          <ToolButton
            kind="main"
            title="立即制作"
            disabled={isLocked}
            faded={isFaded}
            onPress={flow.getQuote}
          />
        </View>
      }
    >
      <View style={[styles.cover, { width: width * 0.78 }]}>
        <OrlimCover url={template?.imageUrl} height={width} />
      </View>
      <Text style={styles.hint}>请添加一张照片</Text>
      <PhotoBox flow={flow} page={page} disabled={isLocked} />
    </ToolPage>
  );
}

interface PhotoBoxProps {
  flow: PortraitFlow;
  page: PortraitPage;
  disabled: boolean;
}

/**
 * A press opens the notice sheet, not a picker. The box can hold two layers: the local photo, and
 * over it the preview of the cloud file once the form has a source. The local one therefore fills
 * the box until then, and the upload icon appears only if both are missing.
 */
function PhotoBox({ flow, page, disabled }: PhotoBoxProps) {
  const source = useStore(flow.store, ({ form }) => form.source);
  // An empty string means that no local photo is chosen.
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

/**
 * The photo box needs overflow "hidden", since the picture fills it absolutely and would otherwise
 * cover the rounded corners.
 */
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
