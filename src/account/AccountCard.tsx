import { Pressable, StyleSheet, Text, View } from "react-native";
import * as v from "valibot";
import type { TeamWorkspace } from "@/core/entryCheck";
import { wholeNumber } from "@/core/records";
import { Gradient } from "@/ui/Gradient";
import { mobile } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import { ProfileAvatarImage } from "./avatar/ProfileAvatarImage";
import { countText, nameText, spaceText, useUsedSpace } from "./teamFigures";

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
    <Gradient
      from="#e1dfff"
      middle={{ color: "#c9c7e6", offset: 0.48 }}
      to="#aaa5d4"
      direction="diagonal"
    />
    <Profile {...props} />
    <TeamFigures {...props} />
  </View>
);

function Profile({ user, team, busy, onLogin, onEdit, ...props }: AccountCardProps) {
  const edit = user ? onEdit : onLogin;
  const avatar = user?.avatar?.startsWith("https://") ? user.avatar : undefined;
  return (
    <>
      <View style={styles.profile}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={user ? "编辑账号资料" : "手机验证码登录"}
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
            <Text numberOfLines={1} style={styles.name}>
              {user?.name || "登录 / 注册"}
            </Text>
            {user ? (
              <>
                <Text numberOfLines={1} style={styles.identity}>
                  团队 ID：{String(team?.teamNo ?? team?.teamId ?? "—")}
                </Text>
                <Text numberOfLines={1} style={styles.identity}>
                  账号：{user.id}
                </Text>
              </>
            ) : (
              <Text style={styles.identity}>欢迎使用Tarvo AI</Text>
            )}
          </View>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          disabled={busy}
          onPress={edit}
          style={[styles.edit, busy && styles.dimmed]}
        >
          <Text style={styles.editText}>{user ? "编辑资料" : "去登录"} ›</Text>
        </Pressable>
      </View>
      <View style={styles.teamRow}>
        {user && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="切换团队"
            disabled={busy}
            onPress={props.onSwitchTeam}
            style={[styles.team, busy && styles.dimmed]}
          >
            <Text numberOfLines={1} style={styles.teamName}>
              {nameText(team?.name) ?? "选择团队"}
            </Text>
            <UIIcon name="switch" size={14} color={ink} />
          </Pressable>
        )}
        <Pressable
          accessibilityRole="button"
          onPress={user ? () => props.onBilling("套餐") : onLogin}
          style={styles.renew}
        >
          <Text style={styles.renewText}>升级续费</Text>
        </Pressable>
      </View>
    </>
  );
}

function TeamFigures({ user, team, onBilling, onLogin }: AccountCardProps) {
  const teamId = v.is(wholeNumber(1), team?.teamId) ? team.teamId : undefined;
  const usedSpace = useUsedSpace(user?.id, teamId);
  const open = (...billing: Parameters<typeof onBilling>) =>
    user ? () => onBilling(...billing) : onLogin;
  return (
    <View style={styles.figures}>
      <View style={styles.figureRow}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="查看普通算力明细"
          onPress={open("算力明细", "basic")}
          style={styles.figure}
        >
          <Figure value={countText(team?.basicBalance ?? team?.balance)} caption="普通算力" />
        </Pressable>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="查看 AIGC 算力明细"
          onPress={open("算力明细", "aigc")}
          style={styles.figure}
        >
          <Figure value={countText(team?.aigcBalance)} caption="AIGC 算力" />
        </Pressable>
        <Pressable accessibilityRole="button" onPress={open("算力充值")} style={styles.topUp}>
          <Text style={styles.topUpText}>充值 ›</Text>
        </Pressable>
      </View>
      <View style={styles.figureEdge} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="查看空间与席位"
        onPress={open("空间与席位")}
        style={styles.figureRow}
      >
        <View style={styles.space}>
          <Figure
            value={spaceText(team?.storageQuotaBytes, usedSpace)}
            caption={usedSpace === undefined ? "云空间容量" : "已用 / 总容量"}
          />
        </View>
        <View style={styles.figure}>
          <Figure
            value={user ? `${countText(team?.memberCount)} / ${countText(team?.memberLimit)}` : "—"}
            caption="团队成员"
          />
        </View>
        <UIIcon name="arrow" size={16} color="#a6a3c4" />
      </Pressable>
    </View>
  );
}

const Figure = ({ value, caption }: { value: string; caption: string }) => (
  <>
    <Text numberOfLines={1} adjustsFontSizeToFit style={styles.value}>
      {value}
    </Text>
    <Text style={styles.caption}>{caption}</Text>
  </>
);

/** Text on the light card. */
const ink = "#24213f";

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
    backgroundColor: "#ffffff",
  },
  avatar: { width: 44, height: 44, borderRadius: 22 },
  names: { flex: 1, minWidth: 0, gap: 2 },
  name: { color: ink, fontSize: 18, fontWeight: "700" },
  identity: { color: "#565279", fontSize: 11, lineHeight: 16 },
  edit: { minHeight: 44, justifyContent: "center" },
  editText: { color: ink, fontSize: 13 },
  dimmed: { opacity: 0.5 },
  teamRow: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 12 },
  team: {
    flexShrink: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    height: 34,
    paddingHorizontal: 12,
    borderRadius: 17,
    backgroundColor: "#ffffff66",
  },
  teamName: { flexShrink: 1, color: ink, fontSize: 13 },
  renew: {
    height: 34,
    paddingHorizontal: 16,
    justifyContent: "center",
    borderRadius: 17,
    backgroundColor: ink,
  },
  renewText: { color: "#e9e7ff", fontSize: 13, fontWeight: "600" },
  figures: { paddingHorizontal: 14, borderRadius: 14, backgroundColor: "#211f36" },
  figureRow: { flexDirection: "row", alignItems: "center", gap: 8, paddingVertical: 12 },
  figureEdge: { height: StyleSheet.hairlineWidth, backgroundColor: "#45426a" },
  figure: { flex: 1, minWidth: 0, gap: 3 },
  space: { flex: 1.5, minWidth: 0, gap: 3 },
  value: { color: "#ffffff", fontSize: 16, fontWeight: "600" },
  caption: { color: "#a6a3c4", fontSize: 11 },
  topUp: {
    width: 72,
    height: 32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 16,
    backgroundColor: mobile.primary,
  },
  topUpText: { color: "#ffffff", fontSize: 13 },
});
