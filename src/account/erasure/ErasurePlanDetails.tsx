/*
 * Lays out an erasure plan for reading: the blockers, the file counts, and a ruled entry for each
 * kind of retained record with the plan's own text. It decides nothing; the button that begins the
 * erasure checks the plan's eligibility itself.
 */
import { StyleSheet, View } from "react-native";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import type { ErasurePlan } from "./erasureRecords";

/** Names all that an erasure touches. What stands in its way is of no more concern once it is begun. */
export function ErasurePlanDetails({ plan, isBegun }: { plan: ErasurePlan; isBegun: boolean }) {
  // The all-clear line hangs on eligible and not on an empty list of blockers, so the two are
  // drawn independently of each other.
  const { eligible, blockers, privateFileCount, protectedTeamFileCount, retention } = plan;
  return (
    <>
      {!isBegun && (
        <Group style={styles.card}>
          <Text tone="ink">需要先核对的业务</Text>
          {eligible && <Text>当前未发现阻止注销的未完成业务。</Text>}
          {blockers.map(({ kind, message, teamId, name }) => (
            <Text key={`${kind}:${teamId}:${message}`} tone="error">
              · {message}
              {name && `（${name}）`}
            </Text>
          ))}
        </Group>
      )}
      <Group style={styles.card}>
        <Text tone="ink">数据处置说明</Text>
        <Text>
          本次涉及个人文件 {privateFileCount} 份；已转交团队中受保护文件 {protectedTeamFileCount}{" "}
          份。
        </Text>
        <Disposal title="交易记录" text={retention.financial} />
        <Disposal title="安全记录" text={retention.security} />
        <Disposal title="备份数据" text={retention.backups} />
        <Disposal title="服务商数据" text={retention.providers} />
      </Group>
    </>
  );
}

/**
 * The divider's colour comes from the current theme and is therefore set inline, while its width
 * can stay in the fixed styles.
 */
function Disposal({ title, text }: { title: string; text: string }) {
  const { line } = useTheme();
  return (
    <View style={[styles.disposal, { borderTopColor: line }]}>
      <Text kind="small" tone="ink">
        {title}
      </Text>
      <Text kind="small" tone="muted">
        {text}
      </Text>
    </View>
  );
}

/**
 * The hairline width is the thinnest line that the platform draws, so the divider stays fine on
 * dense screens.
 */
const styles = StyleSheet.create({
  card: { gap: 12, padding: 16 },
  disposal: { gap: 4, paddingTop: 12, borderTopWidth: StyleSheet.hairlineWidth },
});
