import { View } from "react-native";
import { BusyLine } from "@/paid/BusyLine";
import { ToolNotice } from "@/paid/ToolNotice";
import type { ToolFlow } from "@/paid/toolControls";

/**
 * What went wrong last, and whether something runs. It stands on each page of the tool that is open, and
 * takes hardly any room while there is nothing to say.
 */
export const RequestNotice = ({ flow }: { flow: ToolFlow }) => (
  <View style={{ gap: 12, marginTop: -14 }}>
    <BusyLine flow={flow} />
    <ToolNotice flow={flow} />
  </View>
);
