import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Sliding } from "@/ui/overlays/PageOverlay";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { commerce, Themed } from "@/ui/theme";
import type { LumoTemplate } from "../catalog/catalogRows";
import { templateTool } from "../catalog/commerceTools";
import { createFavoritesFlow, type FavoritesFlow } from "./favoritesFlow";
import { LumoBrowser, type LumoFeedSelection } from "./LumoBrowser";
import { LumoFeed } from "./LumoFeed";
import { LumoHome } from "./LumoHome";
import { LumoTemplateDetail } from "./LumoTemplateDetail";

interface LumoCommerceScreenProps {
  home?: boolean;
  selection: LumoFeedSelection;
  favorites?: boolean;
  /** Whether a bar floats over the end of the page. */
  dockMode?: "floating" | "flow";
  accountId?: string;
  teamId?: number;
  onBrowse(selection: LumoFeedSelection): void;
  onCreate(toolId: number, templateId?: number): void;
}

/** The front of the commerce edition: its home, all its templates, or those that the user marked. */
export const LumoCommerceScreen = (props: LumoCommerceScreenProps) => (
  <Themed value={commerce}>
    <Front key={`${props.accountId}:${props.teamId}`} {...props} />
  </Themed>
);

function Front(props: LumoCommerceScreenProps) {
  const { home = false, favorites = false, dockMode = "floating", selection } = props;
  const { accountId, teamId, onBrowse, onCreate } = props;
  const [width, setWidth] = useState(usePageWidth());
  const [opened, setOpened] = useState<LumoTemplate>();
  const [marks] = useState(() => createFavoritesFlow({ accountId, teamId }));

  const open = (template?: LumoTemplate) => {
    setOpened(template);
    marks.look(template);
  };
  const measure = (measured: number) => {
    if (measured > 0) setWidth(measured);
  };

  return (
    <View
      style={[styles.page, dockMode === "floating" && styles.overDock]}
      onLayout={({ nativeEvent }) => measure(nativeEvent.layout.width)}
    >
      {favorites ? (
        <Favorites flow={marks} width={width} onOpen={open} />
      ) : home ? (
        <View style={styles.side}>
          <LumoHome
            onTool={(id) =>
              id === templateTool.id ? onBrowse({ kind: "tool", id }) : onCreate(id)
            }
            onShelf={(id) => onBrowse({ kind: "category", id })}
            onOpen={open}
          />
        </View>
      ) : (
        <LumoBrowser selection={selection} width={width} onBrowse={onBrowse} onOpen={open} />
      )}
      <Sliding visible={opened !== undefined} onBack={() => open()}>
        {opened && (
          <LumoTemplateDetail
            key={opened.id}
            template={opened}
            favorites={marks}
            onClose={() => open()}
            onUse={() => {
              open();
              onCreate(opened.tool_id, opened.id);
            }}
          />
        )}
      </Sliding>
    </View>
  );
}

interface FavoritesProps {
  flow: FavoritesFlow;
  width: number;
  onOpen(item: LumoTemplate): void;
}

function Favorites({ flow, width, onOpen }: FavoritesProps) {
  const { items, isReady, error } = useStore(flow.store);
  useEffect(() => {
    flow.read();
  }, [flow]);
  if (items.length > 0) return <LumoFeed templates={items} width={width} onOpen={onOpen} />;
  const reason = isReady ? error || "暂无收藏" : "正在读取收藏…";
  return (
    <Text tone="muted" style={styles.empty}>
      {flow.isGuest ? "登录后查看收藏" : reason}
    </Text>
  );
}

const styles = StyleSheet.create({
  // The page around it has sides of its own; covers use all of the width.
  page: { marginHorizontal: -16 },
  side: { paddingHorizontal: 16 },
  overDock: { paddingBottom: 100 },
  empty: { paddingVertical: 96, textAlign: "center" },
});
