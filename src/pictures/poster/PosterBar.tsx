import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useFormLock } from "@/paid/toolControls";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { orlim } from "@/ui/palettes";
import type { PosterFlow } from "./posterFlow";
import type { PosterPage } from "./posterPage";

const pictures = {
  add: require("../../../assets/orlim-apk/poster/add.png"),
  send: require("../../../assets/orlim-apk/poster/send.png"),
};

/** The closed editor, with the next thing to do: send the text, or add a picture while there is none. */
export function PosterBar({ flow, page }: { flow: PosterFlow; page: PosterPage }) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const { disabled, faded } = useFormLock(flow);
  const isBlank = prompt.trim() === "";
  return (
    <View style={styles.foot}>
      <BusyLine flow={flow} />
      <View style={[styles.bar, faded && styles.faded]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="编辑海报描述"
          disabled={disabled}
          style={({ pressed }) => [styles.field, pressed && styles.pressed]}
          onPress={() => page.compose(true)}
        >
          <Text numberOfLines={1} style={[styles.text, prompt === "" && styles.placeholder]}>
            {prompt || "输入图片描述"}
          </Text>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={isBlank ? "添加海报图片" : "发送海报描述"}
          disabled={disabled}
          style={({ pressed }) => [styles.action, pressed && styles.pressed]}
          onPress={() => (isBlank ? page.pickImage() : page.generate())}
        >
          <ShippedPicture picture={isBlank ? pictures.add : pictures.send} style={styles.picture} />
        </Pressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 6, paddingHorizontal: 16, paddingBottom: 16 },
  bar: {
    height: 52,
    flexDirection: "row",
    alignItems: "center",
    borderRadius: 26,
    borderWidth: 1,
    borderColor: orlim.edge,
    backgroundColor: orlim.surface,
  },
  faded: { opacity: 0.45 },
  field: { flex: 1, height: 50, justifyContent: "center", paddingLeft: 18 },
  pressed: { opacity: 0.7 },
  text: { color: orlim.ink, fontSize: 15 },
  placeholder: { color: orlim.muted },
  action: { width: 52, height: 50, alignItems: "center", justifyContent: "center" },
  picture: { width: 32, height: 32 },
});
