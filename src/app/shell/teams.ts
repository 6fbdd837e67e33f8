import * as v from "valibot";
import { errorText } from "@/core/errorText";
import { request, requestForAccount } from "@/core/net/accountClient";
import { reader } from "@/core/records";
import { sync } from "./refresh";
import { nothingOpen, type Shell } from "./shell";

const readTeams = reader(
  v.object({
    teams: v.array(
      v.object({
        id: v.pipe(v.union([v.number(), v.string()]), v.transform(Number)),
        name: v.string(),
      }),
    ),
  }),
  "团队列表格式无效",
);

/** Offers the user's teams to change to. */
export async function showTeams({ store }: Shell) {
  const { user } = store.getState();
  store.setState({ accountBusy: true, bannerError: "" });
  try {
    const { teams } = readTeams((await request("desktop-workspaces")).value);
    const { user: current, selectedTab } = store.getState();
    if (current?.id === user?.id && selectedTab === "我的") store.setState({ teamList: teams });
  } catch (error) {
    store.setState({ bannerError: errorText(error) });
  }
  store.setState({ accountBusy: false });
}

/** Whether it worked is told by the refresh that follows, not by the service's answer. */
export async function changeTeam(shell: Shell, teamId: number) {
  const { store } = shell;
  const { user, accountBusy, switchingTeam } = store.getState();
  if (!user || accountBusy || switchingTeam) return;
  shell.generation.move();
  shell.accountGeneration.move();
  const scope = { accountId: user.id };
  store.setState({ ...nothingOpen, workspace: undefined, scope, switchingTeam: true });
  let switchError = "";
  try {
    await requestForAccount(user.id, "desktop-workspaces", { action: "switch", teamId });
  } catch (error) {
    switchError = errorText(error);
  }
  const { user: current, erasureAccountId } = store.getState();
  if (current?.id === user.id && !erasureAccountId) await sync(shell, { teamId, switchError });
  store.setState({ switchingTeam: false });
}
