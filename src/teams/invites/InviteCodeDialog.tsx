/*
 * Watches the flow for an invitation and shows its code, ready to be selected or copied. It has no
 * open state of its own: a value in `invited` opens it, and closing is left to `flow.closeCode`.
 */
import { StyleSheet } from "react-native";
import { useStore } from "zustand";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { TeamDialog } from "../TeamDialog";
import { TeamFeedback } from "../TeamFeedback";
import type { TeamFlow } from "../teamFlow";

/** Shows a code to be handed on, as soon as there is one. */
export function InviteCodeDialog({ flow }: { flow: TeamFlow }) {
  const invited = useStore(flow.store, (state) => state.invited);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  // This return has to stay below both `useStore` calls, since React needs the same hooks on each
  // render.
  if (!invited) return null;
  // If `timeText` has no text for `expiresAt`, a dash stands in its place.
  const { code, expiresAt } = invited;
  return (
    <TeamDialog
      title="团队邀请码"
      busy={busy}
      onClose={flow.closeCode}
      footer={<Button kind="main" title="复制邀请码" disabled={busy} onPress={flow.copyCode} />}
    >
      <TeamFeedback flow={flow} />
      <Text kind="entry" selectable style={styles.code}>
        {code}
      </Text>
      <Text kind="note">
        {`有效至 ${timeText(expiresAt) ?? "—"}。仅分享给认可的成员，可在邀请记录中撤销。`}
      </Text>
    </TeamDialog>
  );
}

const styles = StyleSheet.create({ code: { textAlign: "center", letterSpacing: 1 } });
