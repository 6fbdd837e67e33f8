import * as v from "valibot";
import { errorText } from "@/core/errorText";
import { request, requestForAccount } from "@/core/net/accountClient";
import { reader } from "@/core/records";
import { nothingOpen } from "./changes";
import { sync } from "./refresh";
import type { Shell } from "./shell";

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

/** Offers the user's teams to change to, unless the user has gone elsewhere meanwhile. */
export async function showTeams({ store, generation }: Shell) {
  const isCurrent = generation.watch();
  store.setState({ accountBusy: true, bannerError: "" });
  try {
    const { teams: teamList } = readTeams((await request("desktop-workspaces")).value);
    if (isCurrent()) store.setState({ teamList });
  } catch (error) {
    if (isCurrent()) store.setState({ bannerError: errorText(error) });
  }
  store.setState({ accountBusy: false });
}

/** Whether it worked is told by the refresh that follows, not by the service's answer. */
export async function changeTeam(shell: Shell, teamId: number) {
  const { store } = shell;
  const { user, owner, accountBusy, switchingTeam } = store.getState();
  if (!user || accountBusy || switchingTeam) return;
  shell.generation.begin();
  shell.accountGeneration.begin();
  store.setState({
    ...nothingOpen,
    workspace: undefined,
    scope: { accountId: user.id },
    owner: owner + 1,
    switchingTeam: true,
  });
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
