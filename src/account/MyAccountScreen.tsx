import { Pressable, StyleSheet, Text, View } from "react-native";
import * as v from "valibot";
import type { TeamWorkspace } from "@/core/entryCheck";
import { wholeNumber } from "@/core/records";
import { useWindowSize } from "@/platform/frame";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Defs, LinearGradient, Rect, Stop, Svg } from "@/platform/svg";
import { mobile, orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import { MenuRow } from "./MenuRow";
import { ProfileAvatarImage } from "./ProfileAvatarImage";
import { countText, spaceText, useUsedSpace } from "./teamFigures";

const backdrop = require("../../assets/orlim-apk/account/vip_bg.png");
const works = require("../../assets/orlim-apk/account/folder.png");
const favorites = require("../../assets/orlim-apk/account/collect.png");
const points = require("../../assets/orlim-apk/account/interest.png");
const support = require("../../assets/orlim-apk/account/concat.png");

type BillingSection = "套餐" | "算力明细" | "算力充值" | "空间与席位";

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

interface MyAccountScreenProps {
  user?: { id: string; name?: string; avatar?: string };
  workspace?: AccountTeam;
  busy: boolean;
  canSwitchEdition: boolean;
  commerceEdition: boolean;
  onLogin(): void;
  onEdit(): void;
  onAvatarRefresh(): void;
  onSwitchTeam(): void;
  onWorks(): void;
  onFavorites(): void;
  onSupport(): void;
  onSettings(): void;
  onPromotion(): void;
  onStores(): void;
  onSwitchEdition(): void;
  onBilling(section: BillingSection, bucket?: "basic" | "aigc"): void;
  onTeam(tab: "团队" | "成员"): void;
}

export function MyAccountScreen({ user, workspace, ...props }: MyAccountScreenProps) {
  const width = Math.min(useWindowSize().width, 430);
  const team = user && workspace?.accountId === user.id ? workspace : undefined;
  /** Signed out, a control asks for the sign-in instead. */
  const member = (action: () => void) => (user ? action : props.onLogin);

  return (
    <View style={styles.page}>
      <ShippedPicture
        picture={backdrop}
        fit="stretch"
        style={[styles.backdrop, { width, height: (width * 920) / 1122 }]}
      />
      <Text accessibilityRole="header" style={styles.pageTitle}>
        我的
      </Text>
      <View style={styles.card}>
        <CardGradient />
        <Profile user={user} team={team} {...props} />
        <TeamFigures user={user} team={team} {...props} />
      </View>
      <View style={styles.tiles}>
        <Tile title="作品" picture={works} onPress={member(props.onWorks)} />
        <Tile title="收藏" picture={favorites} onPress={member(props.onFavorites)} />
        <Tile title="算力" picture={points} onPress={member(() => props.onBilling("算力明细"))} />
        <Tile title="客服" picture={support} onPress={member(props.onSupport)} />
      </View>
      <Text accessibilityRole="header" style={styles.heading}>
        设置
      </Text>
      <View style={styles.group}>
        {props.canSwitchEdition && (
          <MenuRow
            title={props.commerceEdition ? "切换到标准版" : "切换到电商版"}
            detail={props.commerceEdition ? "当前为电商版" : "当前为标准版"}
            icon="switch"
            action={props.onSwitchEdition}
          />
        )}
        <MenuRow
          title="推广用户"
          detail="了解详情"
          icon="send"
          action={member(props.onPromotion)}
        />
        <MenuRow title="门店管理" icon="store" action={member(props.onStores)} />
        <MenuRow
          title="团队管理"
          detail={textOf(team?.name)}
          icon="users"
          action={member(() => props.onTeam("团队"))}
        />
        <MenuRow title="成员管理" icon="user" action={member(() => props.onTeam("成员"))} />
      </View>
      <View style={styles.group}>
        <MenuRow title="技术支持" icon="repair" action={member(props.onSupport)} />
        <MenuRow title="设置" icon="settings" action={props.onSettings} />
      </View>
    </View>
  );
}

const textOf = (value: unknown) => (typeof value === "string" && value ? value : undefined);

interface CardProps extends Omit<MyAccountScreenProps, "workspace"> {
  team?: AccountTeam;
}

function Profile({ user, team, busy, onLogin, onEdit, ...props }: Omit<CardProps, "workspace">) {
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
              {textOf(team?.name) ?? "选择团队"}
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

function TeamFigures({ user, team, onBilling, onLogin }: CardProps) {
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

interface TileProps {
  title: string;
  picture: number;
  onPress(): void;
}

const Tile = ({ title, picture, onPress }: TileProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={title}
    onPress={onPress}
    style={styles.tile}
  >
    <ShippedPicture picture={picture} style={styles.tilePicture} />
    <Text style={styles.tileTitle}>{title}</Text>
  </Pressable>
);

const CardGradient = () => (
  <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
    <Defs>
      <LinearGradient id="account-card" x1="0" y1="0" x2="1" y2="1">
        <Stop offset="0" stopColor="#e1dfff" />
        <Stop offset="0.48" stopColor="#c9c7e6" />
        <Stop offset="1" stopColor="#aaa5d4" />
      </LinearGradient>
    </Defs>
    <Rect width="100%" height="100%" fill="url(#account-card)" />
  </Svg>
);

/** What the page around this one keeps free at the sides; the backdrop covers it. */
const pageMargin = 16;

/** Text on the light card. */
const ink = "#24213f";

const styles = StyleSheet.create({
  // The navigation floats over the end of the page.
  page: { gap: 14, paddingBottom: 96 },
  backdrop: { position: "absolute", top: 0, left: -pageMargin, pointerEvents: "none" },
  pageTitle: { color: orlim.ink, fontSize: 22, fontWeight: "700", lineHeight: 44 },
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
  tiles: {
    flexDirection: "row",
    paddingVertical: 8,
    borderRadius: mobile.cardRadius,
    backgroundColor: orlim.surface,
  },
  tile: { flex: 1, alignItems: "center", gap: 6, paddingVertical: 10 },
  tilePicture: { width: 28, height: 28 },
  tileTitle: { color: orlim.secondary, fontSize: 12 },
  heading: { marginTop: 6, color: orlim.ink, fontSize: 16, fontWeight: "600" },
  group: { borderRadius: mobile.groupRadius, backgroundColor: orlim.surface, overflow: "hidden" },
});
