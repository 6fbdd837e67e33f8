/*
 * Draws the strip of poster examples over a picture background. Choosing one hands it to the page,
 * whose store the preview reads to open on it.
 */
import { StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Text } from "@/ui/Text";
import { ExampleStrip } from "../ExampleStrip";
import { poster } from "./poster";
import type { PosterPage } from "./posterPage";

/**
 * The path has to be a literal, since the bundler finds assets by reading the require calls.
 */
const ground = require("../../../assets/orlim-apk/poster/example_bg.png");
const lettering = require("../../../assets/orlim-apk/poster/example.png");

export const ExampleBand = ({ page }: { page: PosterPage }) => (
  <View style={styles.band}>
    <ShippedPicture picture={ground} fit="stretch" style={styles.ground} />
    <ShippedPicture picture={lettering} style={styles.lettering} />
    <Text kind="section" style={styles.title}>
      海报示例 ↘
    </Text>
    <ExampleStrip
      examples={poster.examples}
      width={84}
      labelOf={({ id, title }) => `海报示例 ${title} ${id}`}
      onChoose={(example) => page.showExample(example)}
    />
  </View>
);

/**
 * The ground is taken out of the layout, so the lettering starts 8 from the top of the band and
 * not below the ground.
 */
const styles = StyleSheet.create({
  band: { height: 174 },
  ground: { ...StyleSheet.absoluteFill, width: "100%", height: 174 },
  lettering: { width: 144, height: 18, marginTop: 8, marginLeft: 16 },
  title: { marginHorizontal: 16, marginTop: 2, marginBottom: 8 },
});
