import { Pressable, StyleSheet, Text, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { usePageWidth } from "@/ui/pageWidth";
import { mobile, orlim } from "@/ui/palettes";
import { AccountCard, type AccountCardProps } from "./AccountCard";
import { MenuRow } from "./MenuRow";
import { nameText } from "./teamFigures";

const backdrop = require("../../assets/orlim-apk/account/vip_bg.png");
const works = require("../../assets/orlim-apk/account/folder.png");
const favorites = require("../../assets/orlim-apk/account/collect.png");
const points = require("../../assets/orlim-apk/account/interest.png");
const support = require("../../assets/orlim-apk/account/concat.png");

interface MyAccountScreenProps extends Omit<AccountCardProps, "team"> {
  workspace?: AccountCardProps["team"];
  canSwitchEdition: boolean;
  commerceEdition: boolean;
  onWorks(): void;
  onFavorites(): void;
  onSupport(): void;
  onSettings(): void;
  onPromotion(): void;
  onStores(): void;
  onSwitchEdition(): void;
  onTeam(tab: "团队" | "成员"): void;
}

export function MyAccountScreen({ user, workspace, ...props }: MyAccountScreenProps) {
  const width = usePageWidth();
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
      <AccountCard user={user} team={team} {...props} />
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
          detail={nameText(team?.name)}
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

/** What the page around this one keeps free at the sides; the backdrop covers it. */
const pageMargin = 16;

const styles = StyleSheet.create({
  // The navigation floats over the end of the page.
  page: { gap: 14, paddingBottom: 96 },
  backdrop: { position: "absolute", top: 0, left: -pageMargin, pointerEvents: "none" },
  pageTitle: { color: orlim.ink, fontSize: 22, fontWeight: "700", lineHeight: 44 },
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
