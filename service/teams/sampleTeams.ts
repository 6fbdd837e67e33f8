import { randomUUID } from "node:crypto";
import { teamPageIds } from "@/core/entryCheck";
import { memberRole, viewerRole } from "@/teams/teamRights";
import type { Account, Accounts } from "../account/accounts";
import type { Invite, Invites } from "./invites";
import { allPages, managerRole, ownerRights } from "./roles";
import type { TeamRequests } from "./teamRequests";
import type { Rights, Teams } from "./teams";

interface Parts {
  accounts: Accounts;
  teams: Teams;
  invites: Invites;
  requests: TeamRequests;
  openTeam(name: string, basic: number, aigc: number, createdAt?: number): number;
  now(): number;
}

const day = 24 * 3600_000;
const { Home, CreativeSpace, FlowCollege, MyTeam, LocalMaterial, StoreManagement, AIGC } =
  teamPageIds;
const usualPages: number[] = [
  Home,
  CreativeSpace,
  FlowCollege,
  MyTeam,
  LocalMaterial,
  StoreManagement,
  AIGC,
];

const manager: Rights = { ...ownerRights, roleId: managerRole };
const writer: Rights = {
  ...manager,
  roleId: memberRole,
  publish_video: 0,
  page_access_permission: usualPages,
};
const promoter: Rights = {
  ...writer,
  roleId: 5,
  publish_video: 1,
  page_access_permission: allPages,
};
const viewer: Rights = {
  ...writer,
  roleId: viewerRole,
  creator_auth: 0,
  download_material: 0,
  scope: "none",
};

const colleagues = ["周雨桐", "陈屿", "许知夏", "沈嘉禾", "何川", "宋南乔", "梁以宁"];
const surnames = [..."赵钱孙李吴郑王冯蒋韩杨朱秦许吕张孔曹严"];
const givenNames = ["思远", "晓棠", "一诺"];

/** Each surname with each given name: a team that takes several pages. */
const others = givenNames.flatMap((given) => surnames.map((surname) => surname + given));

const remarks = ["负责门店拍摄", "周末值班", "直播运营", "新同事", "外部剪辑", ""];

/**
 * 林小满 runs a tea shop's online team of 65, helps to run a second team, and may only look around in a
 * third. Her colleagues can sign in as well, to see a team through other eyes.
 */
export function addSampleTeams({ accounts, teams, invites, requests, openTeam, now }: Parts) {
  const lin = accounts.create("13800000001", "林小满");
  const people = [...colleagues, ...others].map((name, index) =>
    accounts.create(`139000001${String(index + 1).padStart(2, "0")}`, name),
  );
  const [zhou, chen, xu, , he] = people;
  if (!zhou || !chen || !xu || !he) return;

  const tea = openTeam("南巷茶铺电商部", 86_400, 52_650.5, now() - 540 * day);
  teams.join(tea, lin.id, ownerRights);
  teams.join(tea, zhou.id, manager);
  teams.join(tea, chen.id, writer);
  people.slice(2).forEach(({ id }, index) => {
    const rights = index < colleagues.length || index % 3 === 0 ? viewer : writer;
    teams.join(tea, id, index % 7 === 6 ? promoter : rights, remarks[index % remarks.length]);
  });

  const clothes = openTeam("棉花糖童装直播间", 30_000, 18_000);
  teams.join(clothes, zhou.id, ownerRights);
  teams.join(clothes, lin.id, manager);
  teams.join(clothes, chen.id, viewer);

  const home = openTeam("拾光家居分销组", 6_000, 3_200);
  teams.join(home, chen.id, ownerRights);
  teams.join(home, lin.id, viewer);

  const studio = openTeam("橘子影像工作室", 2_000, 2_000);
  teams.join(studio, xu.id, ownerRights);
  const inn = openTeam("晚风民宿内容组", 2_000, 2_000);
  teams.join(inn, he.id, ownerRights);

  const invite = (
    inviter: Account,
    teamId: number,
    { state = "pending", ...wish }: Partial<Invite> = {},
  ) => {
    const requestId = randomUUID();
    const { recipientId = null, rights = writer, expiresAt } = wish;
    requests.apply(inviter, { requestId, operation: "invite" }, () => {
      const isDirect = state !== "accepted";
      const named = isDirect ? recipientId : null;
      const made = { teamId, inviterId: inviter.id, requestId, recipientId: named, rights };
      invites.end(invites.add(made, expiresAt), state, recipientId);
    });
  };

  invite(xu, studio, { recipientId: lin.id });
  invite(he, inn, { recipientId: lin.id, rights: manager });
  // Those who came by a code fill a page of their own.
  for (const { id } of people.slice(7, 24))
    invite(lin, tea, { state: "accepted", recipientId: id });
  const [tang, bai] = ["唐可儿", "白景行"].map((name, index) =>
    accounts.create(`1370000010${index + 1}`, name),
  );
  invite(lin, tea, { state: "rejected", recipientId: bai?.id });
  invite(lin, tea, { state: "cancelled" });
  invite(lin, tea, { expiresAt: now() - day });
  invite(zhou, tea, { rights: viewer });
  invite(lin, tea, { recipientId: tang?.id });
  invite(lin, tea);
}
