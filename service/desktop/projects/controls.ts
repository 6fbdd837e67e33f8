import * as v from "valibot";
import { reader } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import type { Account } from "../../account/accounts";
import type { Database } from "../../database";
import { idNumber, type Operations } from "../../operations";
import { pageOf } from "../../pageOf";
import { Refusal, refusalOf } from "../../refusal";
import type { Desktop } from "../desktop";

/** A change that the service makes by itself, without any computer. */
interface Control {
  accountId: string;
  requestId: string;
  teamId: number;
  /** What was asked for, as phones get it back: JSON. */
  wish: string;
  outcome: string;
  /** The version that the change has led to. */
  version: number | null;
  createdAt: number;
}

interface ControlRules<Input> {
  /** Their place under "mobile/desktop/". */
  path: string;
  fields: v.GenericSchema<unknown, Input>;
  /** What is told of a wish ever after. Refuses one that makes no sense, or that isn't allowed. */
  describe(accountId: string, teamId: number, input: Input): object;
  apply(input: Input): { outcome: string; version?: number };
  /** How things stand now. */
  show(control: Control): object;
}

const readQuery = reader(v.object({ teamId: idNumber, controlId: requestId }), "操作编号无效");
const readPage = reader(
  v.object({ teamId: idNumber, page: v.optional(idNumber, 1) }),
  "操作记录查询条件无效",
);

interface Parts {
  database: Database;
  desktop: Desktop;
  now(): number;
}

/** Controls of one kind. Each takes effect once or never; one that was stopped first never will. */
export function addControls<Input>(
  { get, post }: Operations,
  { database, desktop, now }: Parts,
  { path, fields, describe, apply, show }: ControlRules<Input>,
) {
  database.define(`
    create table if not exists desktop_controls (
      account_id text not null references accounts, request_id text not null, kind text not null,
      team_id integer not null references teams, wish text not null, outcome text not null,
      version integer, created_at integer not null, primary key (account_id, kind, request_id)
    )`);
  const { forMembers } = desktop;

  const select = (place: { accountId: string; teamId: number; requestId?: string }) =>
    database.newest<Control>("desktop_controls", { ...place, kind: path });

  function reply(control: Control) {
    const { accountId, requestId, teamId, outcome, createdAt } = control;
    return { accountId, teamId, requestId, status: "done", outcome, createdAt, ...show(control) };
  }

  function state(accountId: string, teamId: number, requestId: string) {
    const [known] = select({ accountId, teamId, requestId });
    return known ? reply(known) : { accountId, teamId, requestId, status: "not_started" };
  }

  const readControl = reader(v.object({ teamId: idNumber, requestId }), "操作编号无效");
  const readFields = reader(fields, "操作内容无法核验，请重新读取后重试");
  const readWish = (given: unknown) => ({ ...readControl(given), input: readFields(given) });

  const settle = (isStopped: boolean) =>
    forMembers(
      (
        { id: accountId }: Account,
        { teamId, requestId, input }: { teamId: number; requestId: string; input: Input },
      ) => {
        const isKnown = select({ accountId, teamId, requestId }).length > 0;
        if (!isKnown)
          orNothing(() => {
            const wish = JSON.stringify(describe(accountId, teamId, input));
            const { outcome, version = null } = isStopped ? { outcome: "cancelled" } : apply(input);
            database.insert("desktop_controls", {
              accountId,
              requestId,
              kind: path,
              teamId,
              wish,
              outcome,
              version,
              createdAt: now(),
            });
          });
        return state(accountId, teamId, requestId);
      },
    );

  const root = `mobile/desktop/${path}/controls`;
  post(root, readWish, settle(false));
  post(`${root}/:controlId/cancel`, readWish, settle(true));

  get(
    root,
    readPage,
    forMembers(({ id: accountId }, { teamId, page }) => ({
      accountId,
      teamId,
      ...pageOf(select({ accountId, teamId }), page, reply),
    })),
  );

  get(
    `${root}/:controlId`,
    readQuery,
    forMembers(({ id }, { teamId, controlId }) => state(id, teamId, controlId)),
  );
}

/** Phones keep nothing of a wish that came to nothing. */
export function orNothing(act: () => void) {
  try {
    act();
  } catch (error) {
    const refusal = refusalOf(error);
    throw refusal ? new Refusal(refusal.status, refusal.message, "not_applied") : error;
  }
}
