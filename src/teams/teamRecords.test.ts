import { readTeamAnswer, readTeamMembers, readTeamOptions } from "./teamRecords";
import { withRole } from "./teamRights";

const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const request = { requestId, operation: "invite", teamId: 7 };
const answer = { requestId, operation: "invite", state: "confirmed" };
const code = "ab".repeat(24);
const result = { code, teamId: 7, expiresAt: 1 };

test("an answer is of the change that was asked for, and its code of that team", () => {
  const read = (value: object) => readTeamAnswer(value, request);
  expect(read({ ...answer, result })).toMatchObject({ invited: { code } });
  expect(read({ ...answer, result: { teamId: 9 } })).toEqual({
    operation: "invite",
    state: "confirmed",
  });
  const refused: [object, string][] = [
    [{ ...answer, requestId: "other" }, "原团队回执与请求不一致"],
    [{ ...answer, operation: "join" }, "原团队回执与请求不一致"],
    [{ ...answer, state: "pending" }, "原团队回执与请求不一致"],
    [{ ...answer, result: { ...result, teamId: 8 } }, "原邀请码不属于当前团队"],
    [{ ...answer, result: { ...result, code: "AB".repeat(24) } }, "原邀请码不属于当前团队"],
  ];
  for (const [value, message] of refused) expect(() => read(value)).toThrow(message);
  const renamed = { ...answer, operation: "rename", result };
  expect(() => readTeamAnswer(renamed, { ...request, operation: "rename" })).toThrow(
    "原邀请码不属于当前团队",
  );
});

test("what is told of another team counts for nothing, and what is left out grants nothing", () => {
  expect(() => readTeamOptions(7)({ teamId: 8, roles: [] })).toThrow("账号或当前团队已变化");
  expect(readTeamOptions(7)({ teamId: 7 })).toEqual({
    roles: [],
    permissions: { creator_auth: 0, download_material: 0, publish_video: 0 },
    pages: [],
    projects: [],
    canInvite: false,
  });
  const rights = { creator_auth: 1, download_material: 1, publish_video: 0 };
  const { items } = readTeamMembers(7)({
    teamId: 7,
    total: 1,
    items: [{ uid: "a", role: 3, ...rights }],
  });
  expect(items).toMatchObject([
    { canEdit: false, page_access_permission: [], projectScope: { scope: "none" } },
  ]);
});

test("who only looks around has no functions, and gets none back with another role", () => {
  const rights = {
    roleId: 3,
    creator_auth: 1,
    download_material: 1,
    publish_video: 1,
    page_access_permission: [2],
  } as const;
  const viewer = withRole({ ...rights, page_access_permission: [2] }, 4);
  expect(viewer).toMatchObject({ creator_auth: 0, publish_video: 0, page_access_permission: [2] });
  expect(withRole(viewer, 3)).toMatchObject({ roleId: 3, creator_auth: 0 });
});
