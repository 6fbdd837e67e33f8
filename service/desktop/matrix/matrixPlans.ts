import { matrixAccountUsable } from "@/matrix/matrixAccounts";
import { accountOf, type MatrixInput, matrixInput } from "@/matrix/matrixInput";
import { matrixPlatformNames } from "@/matrix/matrixPlatforms";
import { readInput } from "../../operations";
import { refusalIn, refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import type { Asker, Capability } from "../tasks/capabilities";
import { computerTime } from "./matrixAccounts";

export type MatrixPlans = ReturnType<typeof createMatrixPlans>;

/** Phones take no longer ones. */
const longestLine = 400;

interface Parts {
  desktop: Desktop;
  teams: Teams;
  now(): number;
}

/** What the desktop client would publish, and what stands in the way of it. */
export function createMatrixPlans({ desktop, teams, now }: Parts) {
  const { projects, assets, publishing } = desktop;

  /** Why a member may not publish from a project; nothing while they may. */
  const missingRight = (
    { accountId, teamId }: Asker,
    { projectId }: Pick<MatrixInput, "projectId">,
  ): string | undefined =>
    teams.placeOf(accountId, teamId)?.canPublish
      ? refusalIn(() => projects.open(accountId, teamId, projectId))
      : "当前团队未授予视频发布权限，请联系团队管理员";

  /** Accounts that would get more videos than their platform still takes from them today. */
  function overfull(teamId: number, input: MatrixInput): string[] {
    const given = input.assetIds.map((_, place) => accountOf(input, place));
    return publishing.ofProject(teamId, input.projectId).flatMap(({ id, name, ...account }) => {
      const count = given.filter((other) => other === id).length;
      const room = (account.dailyLimit ?? count) - (account.dailyUsed ?? 0);
      return count > room && room > 0
        ? `${name} 今日还可发布 ${room} 个视频，本次分到 ${count} 个，请减少视频或增加账号`
        : [];
    });
  }

  function missing(asker: Asker, input: MatrixInput): string[] {
    const { accountId, teamId } = asker;
    const { projectId, assetIds, parameters } = input;
    const { publishPlatform, publishAccountIds, publishSchedule } = parameters;
    const project = projects.find(projectId);
    const isOpen =
      project?.teamId === teamId &&
      project.capabilityId === "matrix_publishing" &&
      projects.mayReach(accountId, project);
    if (!isOpen) return ["项目不存在或当前成员无权访问，请重新选择项目"];
    const videos = assets.ofProject(projectId).filter(({ kind }) => kind === "video");
    const gone = assetIds.filter((id) => !videos.some((video) => video.id === id)).length;
    const usable = publishing
      .ofProject(teamId, projectId)
      .filter((account) => account.platform === publishPlatform && matrixAccountUsable(account));
    const closed = publishAccountIds.filter((id) => !usable.some((account) => account.id === id));
    const isLate = publishSchedule !== "" && computerTime(publishSchedule) <= now();
    return [
      missingRight(asker, input) ?? "",
      gone > 0 ? `${gone} 个视频已不在项目中，请重新选择` : "",
      closed.length > 0 ? `账号 ${closed.join("、")} 当前不能发布，请在电脑端核对` : "",
      ...overfull(teamId, input),
      isLate ? "发送时间已过，请重新选择" : "",
    ].filter(Boolean);
  }

  /** What stands behind the numbers that phones show. */
  function named({ projectId, assetIds, parameters }: MatrixInput): string[] {
    const videos = assets.ofProject(projectId);
    const nameOf = (id: string) => videos.find((video) => video.id === id)?.name ?? "已不在项目中";
    const lines = [
      `视频：${assetIds.map((id, place) => `${place + 1} ${nameOf(id)}`).join("、")}`,
      `账号：${parameters.publishAccountIds.map((id) => `${id} ${publishing.nameOf(id)}`).join("、")}`,
    ];
    return lines.map((line) =>
      line.length > longestLine ? `${line.slice(0, longestLine)}…` : line,
    );
  }

  const capability: Capability = {
    plan(asker, wish) {
      const input = readInput(matrixInput, wish);
      const { publishPlatform, publishAccountIds, publishTitle, publishSchedule } =
        input.parameters;
      return {
        title: publishTitle,
        summary: [
          `发布 ${input.assetIds.length} 个视频到${matrixPlatformNames[publishPlatform]}`,
          `按所选顺序分配给 ${publishAccountIds.length} 个账号，每个视频只发布一次`,
          publishSchedule
            ? `定时发送：${publishSchedule.replace("T", " ")}（电脑本地时间）`
            : "确认后立即发送",
          ...named(input),
        ],
        missing: missing(asker, input),
        estimate: "",
      };
    },
    /** Publishing has its own agreement, which no budget stands for. */
    carryOut: async () => refuse(409, "请在矩阵发布中确认此方案"),
  };
  return { capability, missing, missingRight };
}
