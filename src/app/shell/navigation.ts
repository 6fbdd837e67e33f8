import { usesEditionPreference } from "@/core/products";
import { editionKey } from "@/core/storage/accountKeys";
import { accountStorage } from "@/core/storage/accountStorage";
import { nothingOpen } from "./changes";
import { reconnect, sync } from "./refresh";
import {
  firstSelection,
  type LumoSelection,
  type SettingsSection,
  type Shell,
  type Tab,
} from "./shell";

/** The pages of works and files lead back to one of these, else to the account page. */
const returnTabs: Tab[] = ["首页", "全部", "消息", "我的"];
const sidePages: Tab[] = ["任务", "素材"];

/** Goes to a tab; whatever was open or asked for is dropped. */
export function navigate(shell: Shell, tab: Tab) {
  const { store } = shell;
  const { selectedTab, returnTab, user } = store.getState();
  const isLeaving = sidePages.includes(tab) && !sidePages.includes(selectedTab);
  const source = returnTabs.includes(selectedTab) ? selectedTab : "我的";
  shell.generation.begin();
  store.setState({
    ...nothingOpen,
    selectedTab: tab,
    returnTab: isLeaving ? source : returnTab,
    categoryId: undefined,
    loginIntent: undefined,
    notice: undefined,
  });
  if (tab === "我的" && user) sync(shell);
}

export function showCategory(shell: Shell, categoryId: number) {
  navigate(shell, "首页");
  shell.store.setState({ categoryId });
}

export function showSettings({ generation, store }: Shell, settingsSection: SettingsSection) {
  generation.begin();
  store.setState({ settingsSection });
}

/** Only the tab itself is left. */
function closeAll({ generation, store }: Shell) {
  generation.begin();
  store.setState(nothingOpen);
}

/** Closes whatever lies over the tab. What was done there may have changed what the account page shows. */
export function closePage(shell: Shell) {
  const { selectedTab, user } = shell.store.getState();
  closeAll(shell);
  if (selectedTab === "我的" && user) sync(shell);
}

export function pullToRefresh(shell: Shell) {
  closeAll(shell);
  reconnect(shell);
}

export function browseLumo(shell: Shell, selection: LumoSelection) {
  shell.store.setState({ selection });
  navigate(shell, "同款");
}

/** Changes between the two editions of the merged app, which remembers the choice. */
export async function switchEdition(shell: Shell) {
  const { product, store } = shell;
  if (!usesEditionPreference(product)) return;
  const commerceEdition = !store.getState().commerceEdition;
  store.setState({ commerceEdition, editionChosen: true, selection: firstSelection });
  navigate(shell, "首页");
  try {
    await accountStorage.setItem(editionKey, commerceEdition ? "commerce" : "standard");
  } catch {
    store.setState({ bannerError: "当前版本已切换，本机版本偏好保存失败" });
  }
}
