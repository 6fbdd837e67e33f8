import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { Approach } from "@/ui/Approach";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";

interface LumoCoverProps {
  url: string;
  height: number;
  /** Of a low place: the heads of people are above. */
  keeps?: "top";
}

/** The cover of a template. It loads once its place comes near the window. */
export const LumoCover = (props: LumoCoverProps) => <Cover key={props.url} {...props} />;

function Cover({ url, height, keeps }: LumoCoverProps) {
  const [isNear, setNear] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const { surface } = useTheme();
  return (
    <View style={[styles.box, { height, backgroundColor: surface }]}>
      {!isNear && <Approach onNear={() => setNear(true)} />}
      {isNear && !hasFailed && (
        <Picture
          address={url}
          keeps={keeps}
          style={StyleSheet.absoluteFill}
          onError={() => setFailed(true)}
        />
      )}
      {hasFailed && (
        <Touch label="重新加载模板封面" style={styles.again} onPress={() => setFailed(false)}>
          <Text kind="small">重新加载</Text>
        </Touch>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: "100%", borderRadius: 14, overflow: "hidden" },
  again: { flex: 1, alignItems: "center", justifyContent: "center" },
});
