import type { Account } from "../account/accounts";
import type { Database } from "../database";
import { refusalIn } from "../refusal";
import type { Teams } from "../teams/teams";
import { createAssets } from "./computer/assets";
import { createAvatars } from "./computer/avatars";
import { createComputer } from "./computer/computer";
import { createPairing } from "./computer/pairing";
import { createSampleAvatars } from "./computer/sampleAvatars";
import { createSampleMedia } from "./computer/sampleMedia";
import { createMatrixAccounts } from "./matrix/matrixAccounts";
import { createGrants } from "./projects/grants";
import { createProjects } from "./projects/projects";
import { createSampleProjects } from "./projects/samples";
import type { Asker } from "./tasks/capabilities";

export type Desktop = ReturnType<typeof createDesktop>;

interface Parts {
  database: Database;
  teams: Teams;
  now(): number;
}

/**
 * The desktop client, which is another program, as far as phones have to do with it.
 *
 * - `computer`: whether it is on, for how long it was, and what goes wrong next
 * - `pairing`: whose phones may use it, for which team
 * - `projects`, `assets`, `avatars`, `grants`: what it holds, and which other teams may read it
 * - `publishing`: the accounts on video platforms that it is signed in to
 *
 * Nothing runs by itself. Whoever has work for it stores when that began, and says by `does` how to carry
 * out what is finished by now. Operations stand in `forMembers`, which has all of that done first.
 */
export function createDesktop({ database, teams, now }: Parts) {
  const computer = createComputer(database, now);
  const pairing = createPairing(database, now);
  const projects = createProjects(database, teams, now);
  const assets = createAssets(database);
  const avatars = createAvatars(database, projects);
  const grants = createGrants(database);
  const publishing = createMatrixAccounts(database, now);
  const addSamples = createSampleProjects({ database, grants, projects });
  const addSampleMedia = createSampleMedia(database, assets);
  const addSampleAvatars = createSampleAvatars(database, avatars);
  const duties: (() => void)[] = [];

  const prepare = (teamId: number) =>
    database.whole(() => {
      addSamples(teamId);
      addSampleMedia(teamId);
      addSampleAvatars(teamId);
      for (const finish of duties) finish();
    });

  return {
    computer,
    pairing,
    projects,
    assets,
    avatars,
    grants,
    publishing,
    does: (finish: () => void) => void duties.push(finish),
    /**
     * Why a member may not have work done in a project; nothing while they may. Rights end: whatever goes on
     * by itself asks again before each of its steps.
     */
    obstacleFor: ({ accountId, teamId }: Asker, projectId: string): string | undefined =>
      refusalIn(() => {
        teams.demandCreator(accountId, teamId);
        projects.open(accountId, teamId, projectId);
      }),
    /** Work gets somewhere only for accounts that have paired their client. */
    isReachable: (accountId: string, teamId: number) =>
      computer.isOn() && pairing.expiryOf({ accountId, teamId }) !== undefined,
    forMembers:
      <Input extends { teamId: number }, Answer>(act: (account: Account, input: Input) => Answer) =>
      (input: Input, account: Account) => {
        teams.memberOf(account.id, input.teamId);
        prepare(input.teamId);
        return act(account, input);
      },
    /** A team's projects, for those who say which member gets which. */
    projectsOf(teamId: number) {
      prepare(teamId);
      return projects.ofTeam(teamId).map(({ id, name }) => ({ id, name }));
    },
  };
}
