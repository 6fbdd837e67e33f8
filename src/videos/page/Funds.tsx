/*
 * Shows what the team can spend on a quoted film, with a button to read the balance again. The
 * funds may be missing from the quote; the text then says whether they are being read or still
 * have to be checked.
 */
import { StyleSheet, View } from "react-native";
import type { Steps } from "@/core/flow/steps";
import { useWaiting } from "@/paid/toolControls";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import type { PricedVideo } from "../videoQuote";

interface FundsProps {
  flow: { steps: Steps; refreshFunds(): unknown };
  quote: PricedVideo;
}

/** What the team has to pay it with. */
export function Funds({ flow, quote }: FundsProps) {
  const isWaiting = useWaiting(flow);
  const { funds, bucket } = quote;
  const name = bucket === "aigc" ? " AIGC 算力 " : "普通算力 ";
  // A shortfall of 30 adds "，还差 30" and turns the line to the error tone. Zero or none adds
  // nothing.
  const lack = funds?.shortfall ? `，还差 ${funds.shortfall}` : "";
  const unknown = isWaiting ? "正在读取算力余额…" : "算力余额待核对";
  return (
    <View style={styles.funds}>
      <Text kind="small" tone={lack ? "error" : "body"} style={styles.balance}>
        {funds ? `可用${name}${funds.available}${lack}` : unknown}
      </Text>
      <HeaderButton title="刷新算力余额" disabled={isWaiting} onPress={flow.refreshFunds} />
    </View>
  );
}

const styles = StyleSheet.create({
  funds: { flexDirection: "row", alignItems: "center", gap: 12 },
  balance: { flex: 1 },
});
