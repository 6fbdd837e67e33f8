import { useStore } from "zustand";
import { OrlimHomeScreen } from "@/home/OrlimHomeScreen";
import { PageHeader } from "@/ui/PageHeader";
import * as screens from "../screens";
import type { WritingProfile } from "../shell/destination";
import { rememberTemplates, templatesKey } from "../shell/entry";
import { askLogin } from "../shell/login";
import { browseLumo, navigate } from "../shell/navigation";
import { open } from "../shell/opening";
import { billing } from "../shell/overlays";
import { openOrlimFeature, openOrlimTemplate, openWriting } from "../shell/routing";
import type { LumoSelection, Shell } from "../shell/shell";

interface PageProps {
  shell: Shell;
}

export const HomePage = ({ shell }: PageProps) => (
  <OrlimHomeScreen
    onFeature={(entry) => openOrlimFeature(shell, entry)}
    onMore={() => navigate(shell, "全部")}
  />
);

export const CategoryPage = ({ shell }: PageProps) => (
  <screens.OrlimCategoryScreen
    categoryId={useStore(shell.store, ({ categoryId }) => categoryId ?? 0)}
    onBack={() => navigate(shell, "首页")}
    onFeature={(entry) => openOrlimFeature(shell, entry)}
  />
);

/** The header stands above the page. */
export const MoreWritingPage = ({ shell }: PageProps) => (
  <screens.MoreWritingScreen
    showHeader={false}
    onBack={() => navigate(shell, "全部")}
    onOpen={(profile: WritingProfile) => openWriting(shell, profile)}
  />
);

interface TemplatesPageProps extends PageProps {
  collectionOnly?: boolean;
}

export function TemplatesPage({ shell, collectionOnly = false }: TemplatesPageProps) {
  const { store } = shell;
  const scope = useStore(store, (state) => state.scope);
  const key = templatesKey(scope, collectionOnly);
  const member = useStore(store, ({ user }) => user);
  return (
    <screens.OrlimTemplatesScreen
      {...(scope.teamId !== undefined && scope)}
      key={key}
      collectionOnly={collectionOnly}
      navigation={useStore(store, ({ templateNavigation }) => templateNavigation[key])}
      onNavigation={(snapshot) => rememberTemplates(shell, key, snapshot)}
      loadEpoch={useStore(store, ({ loadEpoch }) => loadEpoch)}
      onFeature={(entry) => openOrlimFeature(shell, entry)}
      onUse={(template) => openOrlimTemplate(shell, template)}
      onFavorite={(favoriteId, navigation) =>
        member
          ? store.setState({ notice: "请先选择有效团队再收藏同款。" })
          : askLogin(shell, { favoriteId, navigation })
      }
      onMembership={() => {
        navigate(shell, "我的");
        if (member) billing(shell, "套餐");
        else askLogin(shell);
      }}
    />
  );
}

export function FavoritesPage({ shell }: PageProps) {
  const isCommerce = useStore(shell.store, ({ commerceEdition }) => commerceEdition);
  return (
    <>
      <PageHeader title="收藏" backLabel="返回我的" onBack={() => navigate(shell, "我的")} />
      {isCommerce ? (
        <LumoFeed shell={shell} favorites dockMode="flow" />
      ) : (
        <TemplatesPage shell={shell} collectionOnly />
      )}
    </>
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

const LumoFeed = ({ shell, home = false, ...look }: LumoFeedProps) => (
  <screens.LumoCommerceScreen
    {...look}
    {...useStore(shell.store, ({ scope }) => scope)}
    home={home}
    selection={useStore(shell.store, ({ selection }) => selection)}
    onBrowse={(selection: LumoSelection) => browseLumo(shell, selection)}
    onCreate={(toolId: number, templateId?: number) =>
      open(shell, "AIGC", { lumo: { toolId, templateId } })
    }
  />
);
