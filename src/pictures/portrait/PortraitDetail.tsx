import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { ToolFoot } from "@/paid/ToolFoot";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { HeaderButton } from "@/ui/HeaderButton";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { PortraitViewProps } from "./portraitPage";
import { portraitTool } from "./portraitTool";

/** One style, and the photo that it is for. */
export function PortraitDetail(props: PortraitViewProps) {
  const { flow, page, records, templateOrders, onBack, onBilling } = props;
  const template = useStore(page.store, (state) => state.template);
  const width = usePageWidth();
  return (
    <Page
      title=""
      backLabel="返回写真列表"
      onBack={onBack}
      corner={<HeaderButton title="创作记录" onPress={records.open} />}
      place={page.places.detail}
      foot={
        <ToolFoot
          flow={flow}
          notice={<ModelNotice flow={flow} noun={portraitTool.noun} />}
          title="立即制作"
          onGenerate={records.isPending ? records.open : flow.generate}
          onBilling={onBilling}
        />
      }
    >
      {templateOrders}
      <View style={[styles.cover, { width: width * 0.78 }]}>
        <OrlimCover url={template?.imageUrl} height={width} />
      </View>
      <PhotoBox flow={flow} page={page} />
    </Page>
  );
}

/** The photo that is made anew. A tap always chooses another one. */
function PhotoBox({ flow, page }: Pick<PortraitViewProps, "flow" | "page">) {
  const source = useStore(flow.store, ({ form }) => form.source);
  const isPicked = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  const { raised, muted } = useTheme();
  return (
    <>
      {!source && !isPicked && <Text style={styles.hint}>请添加一张照片</Text>}
      <Touch
        label="添加写真照片"
        disabled={useLocked(flow)}
        faded={false}
        style={[styles.photo, { backgroundColor: raised }]}
        onPress={() => page.showSheet("notice")}
      >
        <ChosenPhoto
          flow={flow}
          file={source}
          label="写真原照片"
          empty={<UIIcon name="upload" size={24} color={muted} />}
        />
      </Touch>
    </>
  );
}

const styles = StyleSheet.create({
  cover: { alignSelf: "center" },
  hint: { textAlign: "center" },
  photo: {
    width: 70,
    height: 70,
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.card,
    overflow: "hidden",
  },
});
