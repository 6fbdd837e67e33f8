import * as v from "valibot";
import { reader } from "@/core/records";
import { recordOf } from "../../library/items";
import { idNumber } from "../../operations";
import type { OwnOperations, ToolParts } from "../../orders/toolRow";

const readPage = reader(
  v.object({ teamId: idNumber, page: v.optional(idNumber, 1) }),
  "音频记录页码无效",
);
const size = 30;

/** The sounds that a team can work with, wherever they lie in its library. */
export const soundLibrary =
  ({ library, teams }: ToolParts): OwnOperations =>
  ({ get }) =>
    get("mobile/audio-library", readPage, ({ teamId, page }, account) => {
      teams.memberOf(account.id, teamId);
      const { items, total } = library.items.sounds(teamId, page, size);
      const source = "current-team-cloud-audio";
      return { teamId, page, size, source, total, items: items.map(recordOf) };
    });
