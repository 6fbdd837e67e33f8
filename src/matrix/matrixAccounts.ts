import * as v from "valibot";
import { demand, type RecordOf, reader, wholeNumber } from "@/core/records";
import { filled, numericId } from "./matrixInput";
import { matrixPlatforms } from "./matrixPlatforms";

const words = "矩阵账号目录无效";
const readList = reader(v.pipe(v.array(v.unknown()), v.maxLength(2000)), words);
const readProject = reader(filled(), words);

const account = (project: string) =>
  v.object({
    id: numericId,
    platform: v.picklist(matrixPlatforms),
    name: filled(160),
    status: v.picklist(["unconnected", "unknown", "valid", "expired"]),
    /** Publishing is switched on for it. */
    pubEnabled: v.boolean(),
    identityVerified: v.boolean(),
    projectId: v.optional(v.literal(project), project),
    /** Who doesn't say that it is free may not use it. */
    blocked: v.fallback(v.optional(v.boolean(), true), true),
  });

/** How much of a day's publications is used up, where both numbers make sense. */
const day = v.object({ dailyLimit: wholeNumber(0, 100), dailyUsed: wholeNumber(0, 100_000) });

/** The accounts that a project may publish to. An entry that makes no sense is left out. */
export function matrixPublicAccounts(value: unknown, projectId: string) {
  const rules = account(readProject(projectId));
  const accounts = readList(value)
    .flatMap((entry) => {
      const read = v.safeParse(rules, entry);
      const counts = v.safeParse(day, entry);
      return read.success ? [{ ...read.output, ...(counts.success && counts.output) }] : [];
    })
    .slice(0, 500);
  const isEachOnce = new Set(accounts.map(({ id }) => id)).size === accounts.length;
  demand(isEachOnce, "矩阵账号目录存在重复编号");
  return accounts;
}

export type MatrixAccount = RecordOf<typeof matrixPublicAccounts>[number];

export const matrixAccountUsable = (account: MatrixAccount): boolean =>
  account.status === "valid" && account.pubEnabled && account.identityVerified && !account.blocked;
