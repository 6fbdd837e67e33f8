import { StyleSheet, View } from "react-native";
import type { TeamWorkspace } from "@/core/entryCheck";
import { Gradient } from "@/ui/Gradient";
import { accountCard } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { dark, Themed } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { ProfileAvatarImage } from "./profilePicture/ProfileAvatarImage";
import { TeamPanel } from "./TeamPanel";
import { nameText } from "./teamFigures";

export type BillingSection = "套餐" | "算力明细" | "算力充值" | "空间与席位";

/** The service's reply about the current team, with what this page shows of it. */
interface AccountTeam extends TeamWorkspace {
  teamNo?: unknown;
  name?: unknown;
  basicBalance?: unknown;
  /** What older services call the basic balance. */
  balance?: unknown;
  aigcBalance?: unknown;
  storageQuotaBytes?: unknown;
  memberCount?: unknown;
  memberLimit?: unknown;
}

export interface AccountCardProps {
  user?: { id: string; name?: string; avatar?: string };
  team?: AccountTeam;
  /** In the place of the name while someone is signed in, but not read yet. */
  waiting?: string;
  busy: boolean;
  onLogin(): void;
  onEdit(): void;
  onAvatarRefresh(): void;
  onSwitchTeam(): void;
  onBilling(section: BillingSection, bucket?: "basic" | "aigc"): void;
}

/** Who is signed in, in which team, and what the team has. */
export const AccountCard = (props: AccountCardProps) => (
  <View style={styles.card}>
    <Gradient {...accountCard.ground} direction="diagonal" />
    <Themed value={onCard}>
      <Profile {...props} />
      <TeamRow {...props} />
    </Themed>
    <TeamPanel {...props} />
  </View>
);

const onCard = { ...dark, ...accountCard.words };

function Profile({ user, team, waiting, busy, onLogin, onEdit, ...props }: AccountCardProps) {
  const edit = user ? onEdit : onLogin;
  const avatar = user?.avatar?.startsWith("https://") ? user.avatar : undefined;
  return (
    <View style={styles.profile}>
      <Touch
        label={user ? "编辑账号资料" : (waiting ?? "手机验证码登录")}
        onPress={edit}
        style={styles.person}
      >
        <View style={styles.ring}>
          <ProfileAvatarImage
            uri={avatar}
            style={styles.avatar}
            onRefresh={props.onAvatarRefresh}
          />
        </View>
        <View style={styles.names}>
          <Text kind="title" accessibilityRole="text" numberOfLines={1}>
            {user?.name || (waiting ?? "登录 / 注册")}
          </Text>
          {identity(user?.id, team).map((line) => (
            <Text key={line} kind="tiny" numberOfLines={1}>
              {line}
            </Text>
          ))}
        </View>
      </Touch>
      <Touch disabled={busy} onPress={edit} style={styles.edit}>
        <Text kind="small" tone="ink">
          {user ? "编辑资料" : waiting ? "重新连接" : "去登录"} ›
        </Text>
      </Touch>
    </View>
  );
}

const identity = (accountId?: string, team?: AccountTeam) =>
  accountId === undefined
    ? ["欢迎使用Tarvo AI"]
    : [`团队 ID：${team?.teamNo ?? team?.teamId ?? "—"}`, `账号：${accountId}`];

const TeamRow = ({ user, team, waiting, busy, onLogin, ...props }: AccountCardProps) => (
  <View style={styles.teamRow}>
    {user && (
      <Touch label="切换团队" disabled={busy} onPress={props.onSwitchTeam} style={styles.team}>
        <Text kind="small" tone="ink" numberOfLines={1} style={styles.teamName}>
          {nameText(team?.name) ?? "选择团队"}
        </Text>
        <UIIcon name="switch" size={14} color={onCard.ink} />
      </Touch>
    )}
    <Touch onPress={user || waiting ? () => props.onBilling("套餐") : onLogin} style={styles.renew}>
      <Text kind="small" tone="onPrimary" style={styles.renewText}>
        升级续费
      </Text>
    </Touch>
  </View>
);

const styles = StyleSheet.create({
  card: { padding: 16, gap: 14, borderRadius: 18, overflow: "hidden" },
  profile: { flexDirection: "row", alignItems: "center", gap: 8 },
  person: { flex: 1, flexDirection: "row", alignItems: "center", gap: 12, minWidth: 0 },
  ring: {
    width: 56,
    height: 56,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 28,
    backgroundColor: accountCard.ring,
  },
  avatar: { width: 44, height: 44, borderRadius: 22 },
  names: { flex: 1, minWidth: 0, gap: 2 },
  edit: { minHeight: 44, justifyContent: "center" },
  teamRow: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 12 },
  team: {
    flexShrink: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    height: 34,
    paddingHorizontal: 12,
    borderRadius: 17,
    backgroundColor: onCard.raised,
  },
  teamName: { flexShrink: 1 },
  renew: {
    height: 34,
    paddingHorizontal: 16,
    justifyContent: "center",
    borderRadius: 17,
    backgroundColor: onCard.ink,
  },
  renewText: { fontWeight: "600" },
});
