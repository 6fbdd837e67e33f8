/*
 * Lays out the account page: a card, four tiles and two groups of rows. The screen keeps no state
 * and fetches nothing of its own, as its actions are callbacks from the parent. Most of them pass
 * through one gate, which swaps them for the sign-in while there is no user. The workspace reaches
 * the card and the team row after a check that it belongs to the user shown.
 */
import { StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Group } from "@/ui/Group";
import { usePageWidth } from "@/ui/pageWidth";
import { mobile } from "@/ui/palettes";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { AccountCard, type AccountCardProps } from "./AccountCard";
import { nameText } from "./teamFigures";

/**
 * Metro resolves these while bundling, so the paths have to stay literal strings.
 */
const backdrop = require("../../assets/orlim-apk/account/vip_bg.png");
const works = require("../../assets/orlim-apk/account/folder.png");
const favorites = require("../../assets/orlim-apk/account/collect.png");
const points = require("../../assets/orlim-apk/account/interest.png");
const support = require("../../assets/orlim-apk/account/concat.png");

/**
 * The card's own props are taken over, so that the page can spread them into AccountCard. Its team
 * is left out, since the page derives it from the workspace.
 */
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
  /**
   * The team row and the members row share this callback and differ in the tab they pass.
   */
  onTeam(tab: "团队" | "成员"): void;
}

/**
 * While props.waiting is set, a gated control runs its action even without a user, so a tap in
 * that time doesn't open the sign-in. The edition switch and the settings row bypass the gate and
 * work signed out.
 */
export function MyAccountScreen({ user, workspace, ...props }: MyAccountScreenProps) {
  // The backdrop's height follows from this width at a ratio of 1122 to 920, so a width of 374
  // gives a height of about 307.
  const width = usePageWidth();
  // A workspace of another account must not show up under this user: with user a1 and a workspace
  // whose accountId is a2, the team is undefined.
  const team = user && workspace?.accountId === user.id ? workspace : undefined;
  /** Signed out, a control asks for the sign-in instead. */
  const member = (action: () => void) => (user || props.waiting ? action : props.onLogin);

  return (
    <View style={styles.page}>
      <ShippedPicture
        picture={backdrop}
        fit="stretch"
        style={[styles.backdrop, { width, height: (width * 920) / 1122 }]}
      />
      <Text kind="heading" style={styles.title}>
        我的
      </Text>
      <AccountCard user={user} team={team} {...props} />
      <Group style={styles.tiles}>
        <Tile title="作品" picture={works} onPress={member(props.onWorks)} />
        <Tile title="收藏" picture={favorites} onPress={member(props.onFavorites)} />
        <Tile title="算力" picture={points} onPress={member(() => props.onBilling("算力明细"))} />
        <Tile title="客服" picture={support} onPress={member(props.onSupport)} />
      </Group>
      <Text kind="section" style={styles.heading}>
        设置
      </Text>
      <Group style={styles.group}>
        {props.canSwitchEdition && (
          <Row
            title={props.commerceEdition ? "切换到标准版" : "切换到电商版"}
            value={props.commerceEdition ? "当前为电商版" : "当前为标准版"}
            icon="switch"
            onPress={props.onSwitchEdition}
          />
        )}
        <Row title="推广用户" value="了解详情" icon="send" onPress={member(props.onPromotion)} />
        <Row title="门店管理" icon="store" onPress={member(props.onStores)} />
        <Row
          title="团队管理"
          value={nameText(team?.name)}
          icon="users"
          onPress={member(() => props.onTeam("团队"))}
        />
        <Row title="成员管理" icon="user" onPress={member(() => props.onTeam("成员"))} />
      </Group>
      <Group style={styles.group}>
        <Row title="技术支持" icon="repair" onPress={member(props.onSupport)} />
        <Row title="设置" icon="settings" onPress={props.onSettings} />
      </Group>
    </View>
  );
}

interface TileProps {
  title: string;
  /**
   * React Native gives a number for a required image, and that is what the tile passes on.
   */
  picture: number;
  onPress(): void;
}

const Tile = ({ title, picture, onPress }: TileProps) => (
  <Touch label={title} onPress={onPress} style={styles.tile}>
    <ShippedPicture picture={picture} style={styles.tilePicture} />
    <Text kind="note" tone="body">
      {title}
    </Text>
  </Touch>
);

/** What the page around this one keeps free at the sides; the backdrop covers it. */
const pageMargin = 16;

/**
 * The backdrop is drawn first, shifted left by the page margin and closed to touches, so it lies
 * behind the content without catching taps meant for the controls.
 */
const styles = StyleSheet.create({
  // The navigation floats over the end of the page.
  page: { gap: 14, paddingBottom: 96 },
  backdrop: { position: "absolute", top: 0, left: -pageMargin, pointerEvents: "none" },
  title: { lineHeight: 44 },
  tiles: { flexDirection: "row", paddingVertical: 8, borderRadius: mobile.cardRadius },
  tile: { flex: 1, alignItems: "center", gap: 6, paddingVertical: 10 },
  tilePicture: { width: 28, height: 28 },
  heading: { marginTop: 6 },
  group: { borderRadius: mobile.groupRadius },
});
