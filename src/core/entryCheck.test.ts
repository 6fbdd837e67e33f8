/*
 * Runs the entry check over a table of workspaces, all for account "a1". Each row starts from a
 * valid owner or member and alters what its name tells, so the outcome hangs on that one rule.
 */
import { assertEntry, type EntryTarget, type TeamWorkspace } from "./entryCheck";

const owner = { accountId: "a1", teamId: 7, isOwner: true, canUseAI: true };
/**
 * `member` is merged last and by itself: a row that adds `publish_video` through `rest` would
 * otherwise replace the whole object and lose its pages.
 */
const member = (pages: number[], rest?: TeamWorkspace): TeamWorkspace => ({
  ...owner,
  isOwner: false,
  permissionPolicyVersion: 1,
  ...rest,
  member: { page_access_permission: pages, ...rest?.member },
});

const noPage = "当前成员没有此功能的访问权限，请联系团队管理员";
const incomplete = "账号或团队信息不完整，请重新登录";

// A number as the outcome is the team id to be returned, a string the message of the refusal.
test.each<[string, TeamWorkspace | undefined, string, number | string]>([
  ["an owner", owner, "AIGC", 7],
  ["nobody's workspace", undefined, "AIGC", incomplete],
  ["another's workspace", { ...owner, accountId: "a2" }, "AIGC", incomplete],
  ["no team", { ...owner, teamId: 0 }, "AIGC", incomplete],
  ["an unknown target", owner, "BatchMix", "此入口尚未开放手机版流程"],
  ["pages without a policy", { ...member([]), permissionPolicyVersion: 2 }, "AIClip", 7],
  ["an owner without pages", { ...member([]), isOwner: true }, "AIClip", 7],
  ["an owner in words only", { ...member([]), isOwner: "true" }, "AIClip", noPage],
  ["an unknown page", member([24]), "Academy", "团队页面权限格式无效"],
  ["one of two pages", member([2]), "AIGC", 7],
  ["the wrong page", member([22]), "AIClip", noPage],
  ["the avatars' page", member([4]), "AvatarComposition", 7],
  ["courses without rights", member([7], { canUseAI: false }), "Academy", 7],
  [
    "no right to create",
    member([6], { canUseAI: 1 }),
    "VoiceClone",
    "当前团队未授予创作权限，请联系团队管理员",
  ],
  [
    "a right to publish",
    member([12], { canUseAI: false, member: { publish_video: 1 } }),
    "Matrix",
    7,
  ],
  ["no right to publish", member([12]), "Matrix", "当前团队未授予发布权限，请联系团队管理员"],
])("%s", (_, workspace, target, outcome) => {
  // The cast lets "BatchMix" past the compiler, so that the check at run time is reached.
  const enter = () => assertEntry(workspace, "a1", target as EntryTarget);
  // For a refusal the function is passed uncalled, since toThrow has to call it itself to catch
  // the error.
  if (typeof outcome === "number") expect(enter()).toBe(outcome);
  else expect(enter).toThrow(outcome);
});
