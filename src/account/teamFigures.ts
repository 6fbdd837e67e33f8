import { useEffect, useState } from "react";
import * as v from "valibot";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, reader, wholeNumber } from "@/core/records";

const write = (value: unknown, decimals: number) =>
  typeof value === "number" && Number.isFinite(value)
    ? value.toLocaleString("zh-CN", { maximumFractionDigits: decimals })
    : "—";

export const nameText = (value: unknown) =>
  typeof value === "string" && value ? value : undefined;

export const countText = (value: unknown) => write(value, 3);

const capacityText = (bytes: number) => write(bytes / 1024 ** 3, 2);

/** The used space is left out until it is known. */
export function spaceText(quota: unknown, used?: number): string {
  if (typeof quota !== "number") return "—";
  const total = `${capacityText(quota)} GB`;
  return used === undefined ? total : `${capacityText(used)} / ${total}`;
}

const readSummary = reader(
  v.object({ workspaceId: wholeNumber(1), storageBytes: wholeNumber() }),
  "云空间信息不完整",
);

async function readUsedSpace(accountId: string, teamId: number): Promise<number> {
  const path = `mobile/cloud-library/summary?workspaceId=${teamId}`;
  const { workspaceId, storageBytes } = readSummary(
    (await requestForAccount(accountId, path)).value,
  );
  demand(workspaceId === teamId, "云空间信息不完整");
  return storageBytes;
}

/** The bytes that a team's library takes; nothing while they are unknown. */
export function useUsedSpace(accountId?: string, teamId?: number): number | undefined {
  const [space, setSpace] = useState<{ accountId: string; teamId: number; used: number }>();
  useEffect(() => {
    if (accountId === undefined || teamId === undefined) return;
    let isCurrent = true;
    readUsedSpace(accountId, teamId).then(
      (used) => isCurrent && setSpace({ accountId, teamId, used }),
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [accountId, teamId]);
  return space?.accountId === accountId && space?.teamId === teamId ? space?.used : undefined;
}
