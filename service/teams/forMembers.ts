import type { Account } from "../account/accounts";
import type { Teams } from "./teams";

/** Lets members alone do something in the team that the input names. */
export const forMembers =
  ({ memberOf }: Teams) =>
  <Input extends { teamId: number }, Answer>(act: (account: Account, input: Input) => Answer) =>
  (input: Input, account: Account) => {
    memberOf(account.id, input.teamId);
    return act(account, input);
  };
