import { View } from "react-native";
import { TarvoAssistantIcon } from "@/ui/TarvoAssistantIcon";

/** The moving mark at another size than its own 50 points. */
export const AssistantAvatar = ({ size }: { size: number }) => (
  <View style={{ width: size, height: size, alignItems: "center", justifyContent: "center" }}>
    <View style={{ transform: [{ scale: size / 50 }] }}>
      <TarvoAssistantIcon />
    </View>
  </View>
);
