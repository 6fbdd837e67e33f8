import { FlatList, ScrollView, StyleSheet, View } from "react-native";
import { HeaderButton } from "@/ui/HeaderButton";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { whileScrolling } from "@/ui/whileScrolling";
import { PortraitCover } from "./PortraitCover";
import { type PortraitTemplate, portrait } from "./portrait";
import type { PortraitViewProps } from "./portraitPage";
import { portraitTool } from "./portraitTool";

/** The channels of the gallery, each with a row of its styles. */
export const PortraitHome = ({ page, records, templateOrders, onBack }: PortraitViewProps) => (
  <Page
    title={portraitTool.title}
    backLabel="返回全部"
    onBack={onBack}
    corner={<HeaderButton title="创作记录" onPress={records.open} />}
    place={page.places.home}
  >
    {templateOrders}
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.strip}
      {...whileScrolling(mediaViewport.notify)}
    >
      {portrait.headList.map(({ id, name, imageUrl }) => (
        <Touch key={id} label={name} style={styles.banner} onPress={() => page.openChannel(id)}>
          <OrlimCover url={imageUrl} height={65} />
          <Text kind="small" tone="onPrimary" style={styles.bannerName}>
            {name}
          </Text>
        </Touch>
      ))}
    </ScrollView>
    {portrait.detailList.map((channel) => (
      <Channel key={channel.id} page={page} records={records} {...channel} />
    ))}
  </Page>
);

interface ChannelProps extends Pick<PortraitViewProps, "page" | "records"> {
  id: number;
  name: string;
  detailList: PortraitTemplate[];
}

const Channel = ({ page, records, id, name, detailList }: ChannelProps) => (
  <View>
    <View style={styles.heading}>
      <Text kind="section" style={styles.name}>
        {name}
      </Text>
      <Touch label={`${name}更多`} style={styles.more} onPress={() => page.openChannel(id)}>
        <Text kind="note">更多 ›</Text>
      </Touch>
    </View>
    <FlatList
      horizontal
      showsHorizontalScrollIndicator={false}
      data={detailList}
      keyExtractor={(template) => String(template.id)}
      initialNumToRender={5}
      getItemLayout={(_, index) => ({ length: 113, offset: 113 * index, index })}
      contentContainerStyle={styles.strip}
      renderItem={({ item }) => (
        <PortraitCover page={page} records={records} template={item} width={105} height={145} />
      )}
      {...whileScrolling(mediaViewport.notify)}
    />
  </View>
);

const styles = StyleSheet.create({
  strip: { gap: 8, paddingHorizontal: 12 },
  banner: { width: 145 },
  bannerName: {
    position: "absolute",
    left: 10,
    bottom: 7,
    fontWeight: "600",
    textShadowColor: "black",
    textShadowRadius: 5,
  },
  heading: { flexDirection: "row", alignItems: "center", paddingHorizontal: 12 },
  name: { flex: 1 },
  more: { height: 40, justifyContent: "center" },
});
