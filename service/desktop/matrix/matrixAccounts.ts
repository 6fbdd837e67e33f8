import type { MatrixAccount } from "@/matrix/matrixAccounts";
import type { Database } from "../../database";

type Sample = Omit<MatrixAccount, "projectId" | "dailyLimit" | "dailyUsed">;

const ready = {
  status: "valid",
  pubEnabled: true,
  identityVerified: true,
  blocked: false,
} as const;

/** Some that can be published to on each platform, and one for each reason why another can't. */
const samples: Sample[] = [
  { ...ready, id: "101", platform: "douyin", name: "南巷茶馆" },
  { ...ready, id: "107", platform: "douyin", name: "采茶人老周" },
  { ...ready, id: "108", platform: "douyin", name: "茶山见闻" },
  { ...ready, id: "102", platform: "kuaishou", name: "南巷茶馆日常" },
  { ...ready, id: "103", platform: "xiaohongshu", name: "南巷喝茶笔记" },
  { ...ready, id: "104", platform: "tencent", name: "南巷茶馆视频号" },
  { ...ready, id: "105", platform: "douyin", name: "南巷茶馆二店", status: "expired" },
  { ...ready, id: "106", platform: "douyin", name: "春茶直播间", pubEnabled: false },
  { ...ready, id: "109", platform: "xiaohongshu", name: "茶点研究所", identityVerified: false },
  { ...ready, id: "110", platform: "tencent", name: "南巷礼盒", blocked: true },
];

const dailyLimit = 20;
const day = 24 * 3600_000;
/** The computer's clock is ahead of UTC by this much, all year. */
const timeAhead = 8 * 3600_000;

export const computerTimeZone = "Asia/Shanghai";

/** A minute on the computer's clock, as the phone writes it. */
export const computerTime = (minute: string) => Date.parse(`${minute}:00Z`) - timeAhead;

/** The accounts on video platforms that the desktop client is signed in to, and how much each was used. */
export function createMatrixAccounts(database: Database, now: () => number) {
  database.define(`
    create table if not exists matrix_uses (
      team_id integer not null references teams, account text not null, at integer not null
    );
    create index if not exists matrix_uses_of_account on matrix_uses (team_id, account, at)`);

  function usedToday(teamId: number, id: string): number {
    const midnight = Math.floor((now() + timeAhead) / day) * day - timeAhead;
    const found = database.row<{ count: number }>(
      "select count(*) as count from matrix_uses where team_id = ? and account = ? and at >= ?",
      teamId,
      id,
      midnight,
    );
    return found?.count ?? 0;
  }

  return {
    /** Whoever has used up the day can't publish either. */
    ofProject: (teamId: number, projectId: string): MatrixAccount[] =>
      samples.map((sample) => {
        const dailyUsed = usedToday(teamId, sample.id);
        const blocked = sample.blocked || dailyUsed >= dailyLimit;
        return { ...sample, blocked, projectId, dailyLimit, dailyUsed };
      }),
    nameOf: (id: string) => samples.find((sample) => sample.id === id)?.name ?? "",
    hasRoom: (teamId: number, id: string) => usedToday(teamId, id) < dailyLimit,
    use: (teamId: number, id: string) =>
      database.insert("matrix_uses", { teamId, account: id, at: now() }),
  };
}
