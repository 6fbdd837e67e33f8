import { View } from "react-native";
import { Button } from "@/ui/Button";
import type { TeamFlow } from "../teamFlow";
import { useBlocked } from "../useBlocked";

/** Stays at the foot of the pages on which people look for it. */
export const InviteBar = ({ flow }: { flow: TeamFlow }) => (
  <View style={{ padding: 12 }}>
    <Button
      kind="main"
      icon="plus"
      title="邀请成员"
      disabled={useBlocked(flow)}
      onPress={() => flow.openDialog("invite")}
    />
  </View>
);
