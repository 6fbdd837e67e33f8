import { useStore } from "zustand";
import { OrlimHomeScreen } from "@/home/OrlimHomeScreen";
import { lazyScreen } from "@/ui/lazyScreen";
import { askLogin } from "../shell/login";
import { browseLumo, closePage, navigate } from "../shell/navigation";
import { open } from "../shell/opening";
import { openBilling, openOrlimFeature, openOrlimTemplate, openWriting } from "../shell/routing";
import type { Shell } from "../shell/shell";
import { rememberTemplates, templatesKey } from "../shell/templateNavigation";
import { ForTeam } from "./ForTeam";

interface PageProps {
  shell: Shell;
}

export const HomePage = ({ shell }: PageProps) => (
  <OrlimHomeScreen
    onFeature={(entry) => openOrlimFeature(shell, entry)}
    onMore={() => navigate(shell, "全部")}
  />
);

const OrlimCategoryScreen = lazyScreen(async () => (await import("../later")).OrlimCategoryScreen);

export const CategoryPage = ({ shell }: PageProps) => (
  <OrlimCategoryScreen
    categoryId={useStore(shell.store, ({ categoryId }) => categoryId ?? 0)}
    onBack={() => navigate(shell, "首页")}
    onFeature={(entry) => openOrlimFeature(shell, entry)}
  />
);

const MoreWritingScreen = lazyScreen(async () => (await import("../later")).MoreWritingScreen);

/** The header stands above the page. */
export const MoreWritingPage = ({ shell }: PageProps) => (
  <MoreWritingScreen onOpen={(profile) => openWriting(shell, profile)} />
);

const OrlimTemplatesScreen = lazyScreen(
  async () => (await import("../later")).OrlimTemplatesScreen,
);

interface TemplatesPageProps extends PageProps {
  collectionOnly?: boolean;
}

export function TemplatesPage({ shell, collectionOnly = false }: TemplatesPageProps) {
  const { store } = shell;
  const { accountId, teamId } = useStore(store, ({ scope }) => scope);
  const key = useStore(store, (state) => templatesKey(state, collectionOnly));
  const workspace = useStore(store, (state) => state.workspace);
  return (
    <OrlimTemplatesScreen
      key={key}
      {...(teamId !== undefined && { accountId, teamId })}
      collectionOnly={collectionOnly}
      navigation={useStore(store, ({ templateNavigation }) => templateNavigation[key])}
      onNavigation={(navigation) => rememberTemplates(shell, navigation, collectionOnly)}
      isOpening={useStore(store, ({ checking }) => checking !== undefined)}
      onFeature={(entry) => openOrlimFeature(shell, entry)}
      onUse={(template) => openOrlimTemplate(shell, template)}
      onCancelUse={() => closePage(shell)}
      onFavorite={(favoriteId, navigation) =>
        workspace
          ? store.setState({ notice: "请先选择有效团队再收藏同款。" })
          : askLogin(shell, { favoriteId, navigation })
      }
      onMembership={() => openBilling(shell, "套餐")}
    />
  );
}

export function FavoritesPage({ shell }: PageProps) {
  const isCommerce = useStore(shell.store, ({ commerceEdition }) => commerceEdition);
  return (
    <ForTeam shell={shell} title="收藏" description="喜欢的同款会保存在这里">
      {() =>
        isCommerce ? (
          <LumoFeed shell={shell} favorites dockMode="flow" />
        ) : (
          <TemplatesPage shell={shell} collectionOnly />
        )
      }
    </ForTeam>
  );
}

/** The commerce edition's home page and its feed. */
export const LumoPage = ({ shell }: PageProps) => (
  <LumoFeed
    shell={shell}
    home={useStore(shell.store, ({ selectedTab }) => selectedTab === "首页")}
    dockMode={shell.product === "lumo" ? "flow" : "floating"}
  />
);

interface LumoFeedProps extends PageProps {
  home?: boolean;
  favorites?: boolean;
  dockMode: "flow" | "floating";
}

const LumoCommerceScreen = lazyScreen(async () => (await import("../later")).LumoCommerceScreen);

const LumoFeed = ({ shell, ...look }: LumoFeedProps) => (
  <LumoCommerceScreen
    {...look}
    {...useStore(shell.store, ({ scope }) => scope)}
    selection={useStore(shell.store, ({ selection }) => selection)}
    onBrowse={(selection) => browseLumo(shell, selection)}
    onCreate={(toolId, templateId) => open(shell, { kind: "Commerce", toolId, templateId })}
  />
);
