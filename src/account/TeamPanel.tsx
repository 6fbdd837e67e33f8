/*
 * Shows a team's balances, storage and member count on one panel, where each touchable area calls
 * onBilling with its own section. The figures come from the team prop, save the used space, which
 * a hook supplies for the user and team id. Signed out and not waiting, these areas lead to the
 * sign-in instead.
 */
import { StyleSheet, View } from "react-native";
import * as v from "valibot";
import { wholeNumber } from "@/core/records";
import { accountCard } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { dark, Themed } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { AccountCardProps } from "./AccountCard";
import { countText, spaceText, useUsedSpace } from "./teamFigures";

/** What the team has, with the ways to its bills. */
export function TeamPanel({ user, team, waiting, onBilling, onLogin }: AccountCardProps) {
  // An id that fails the schema becomes undefined, just like a missing team. The hook below is
  // called even then, because hooks have to run on each render.
  const teamId = v.is(wholeNumber(1), team?.teamId) ? team.teamId : undefined;
  const usedSpace = useUsedSpace(user?.id, teamId);
  // Takes the arguments of onBilling and returns a handler instead of calling it, so its result
  // can stand directly in onPress.
  const open = (...billing: Parameters<typeof onBilling>) =>
    user || waiting ? () => onBilling(...billing) : onLogin;
  // The basic figure falls back to balance when basicBalance is null or undefined, while a
  // basicBalance of 0 is kept, since ?? doesn't count it as missing. The storage caption speaks of
  // used and total space once the used space is known, and of the capacity alone until then.
  return (
    <Themed value={onPanel}>
      <View style={styles.panel}>
        <View style={styles.row}>
          <Touch label="查看普通算力明细" onPress={open("算力明细", "basic")} style={styles.figure}>
            <Figure value={countText(team?.basicBalance ?? team?.balance)} caption="普通算力" />
          </Touch>
          <Touch
            label="查看 AIGC 算力明细"
            onPress={open("算力明细", "aigc")}
            style={styles.figure}
          >
            <Figure value={countText(team?.aigcBalance)} caption="AIGC 算力" />
          </Touch>
          <Touch onPress={open("算力充值")} style={styles.topUp}>
            <Text kind="small" tone="onPrimary">
              充值 ›
            </Text>
          </Touch>
        </View>
        <View style={styles.edge} />
        <Touch label="查看空间与席位" onPress={open("空间与席位")} style={styles.row}>
          <View style={styles.space}>
            <Figure
              value={spaceText(team?.storageQuotaBytes, usedSpace)}
              caption={usedSpace === undefined ? "云空间容量" : "已用 / 总容量"}
            />
          </View>
          <View style={styles.figure}>
            <Figure
              value={
                user ? `${countText(team?.memberCount)} / ${countText(team?.memberLimit)}` : "—"
              }
              caption="团队成员"
            />
          </View>
          <UIIcon name="arrow" size={16} color={onPanel.muted} />
        </Touch>
      </View>
    </Themed>
  );
}

/**
 * The panel's colours are spread last and so win over those of the dark theme. Themed, the arrow
 * and the styles share this object, which keeps texts and surface matched.
 */
const onPanel = { ...dark, ...accountCard.panel };

/**
 * A long value shrinks to fit its one line instead of wrapping.
 */
const Figure = ({ value, caption }: { value: string; caption: string }) => (
  <>
    <Text kind="entry" numberOfLines={1} adjustsFontSizeToFit style={styles.value}>
      {value}
    </Text>
    <Text kind="tiny">{caption}</Text>
  </>
);

const styles = StyleSheet.create({
  panel: { paddingHorizontal: 14, borderRadius: 14, backgroundColor: onPanel.surface },
  row: { flexDirection: "row", alignItems: "center", gap: 8, paddingVertical: 12 },
  edge: { height: StyleSheet.hairlineWidth, backgroundColor: onPanel.line },
  figure: { flex: 1, minWidth: 0 },
  space: { flex: 1.5, minWidth: 0 },
  value: { fontWeight: "600" },
  topUp: {
    width: 72,
    height: 32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 16,
    backgroundColor: onPanel.primary,
  },
});
