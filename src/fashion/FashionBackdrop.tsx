import { StyleSheet } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { usePageWidth } from "@/ui/pageWidth";

const silk = require("../../assets/orlim-apk/fashion/background.jpg");

/** Behind the pages on which people are chosen, made and dressed. */
export function FashionBackdrop() {
  const width = usePageWidth();
  return (
    <ShippedPicture
      picture={silk}
      fit="cover"
      style={[styles.picture, { width, height: 1.4 * width }]}
    />
  );
}

const styles = StyleSheet.create({
  picture: { position: "absolute", top: 0, left: 0 },
});
