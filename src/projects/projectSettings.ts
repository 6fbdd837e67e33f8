import { createStore } from "zustand/vanilla";
import { createPagedList } from "@/core/flow/pagedList";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, sameJson } from "@/core/records";
import { randomUuid } from "@/platform/random";
import type { TeamPlace } from "./grantRecords";
import { operationJournal } from "./operationJournal";
import {
  type DonePolicy,
  mostMembers,
  type PolicyIntent,
  type PolicyMember,
  type PolicyProject,
  type PolicyResult,
  type PolicySnapshot,
  policyCatalog,
  policyHistory,
  policyInput,
  policyIntent,
  policyMembers,
  policyResult,
  policySnapshot,
} from "./policyRecords";
import { createProjectControl } from "./projectControl";
import { queryOf } from "./projectFields";

/** The project whose settings are open, and what the user wants them to be. */
interface OpenProject {
  project?: PolicySnapshot;
  /** The settings may be others by now: they are read again before anything is saved. */
  isStale: boolean;
  teamVisible: boolean;
  /** Sorted, as the project has them. */
  memberIds: string[];
}

const closed: OpenProject = {
  project: undefined,
  isStale: false,
  teamVisible: false,
  memberIds: [],
};

/** Who in the team reaches which project. */
export function createProjectSettings(place: TeamPlace) {
  const { accountId, teamId } = place;
  const journalName = "project-settings";
  const pending = "请先核对本机原项目设置并重新读取项目权限";
  const control = createProjectControl<PolicyIntent, PolicyResult, DonePolicy>(place, {
    journalName,
    journal: operationJournal(journalName, [accountId, teamId], (value) =>
      policyIntent(value, teamId),
    ),
    path: "project-settings",
    words: {
      fallback: "项目权限结果待核对",
      pending,
      unsettled: "请先核对或停止当前原项目设置",
    },
    readResult: policyResult,
    readHistory: policyHistory,
    inputOf: policyInput,
  });
  const { steps } = control;
  const opened = createStore<OpenProject>(() => closed);

  async function get(path: string, fields: Record<string, string | number>) {
    const place = `mobile/desktop/project-settings${path}?${queryOf({ teamId, ...fields })}`;
    return (await requestForAccount(accountId, place)).value;
  }

  const catalog = createPagedList<PolicyProject, string>({
    idOf: ({ id }) => id,
    read: async (page, q = "") => policyCatalog(await get("", { page, q }), place),
  });

  const roster = createPagedList<PolicyMember, string>({
    idOf: ({ id }) => id,
    async read(page, q = "") {
      const { project } = opened.getState();
      if (!project) return { items: [], hasMore: false };
      const { id: projectId, policyVersion: expectedVersion } = project;
      try {
        const value = await get("/members", { projectId, expectedVersion, page, q });
        return policyMembers(value, place, project);
      } catch (error) {
        opened.setState({ isStale: true });
        throw error;
      }
    },
  });

  async function readProject(projectId: string) {
    opened.setState({ isStale: true });
    const project = policySnapshot(await get("/snapshot", { projectId }), place, projectId);
    const { teamVisible, memberIds } = project;
    roster.clear();
    opened.setState({ project, isStale: false, teamVisible, memberIds });
  }

  return {
    ...control,
    opened,
    catalog,
    roster,
    open: () => control.open(catalog.load),
    openProject: (id: string) => steps.run(() => readProject(id)),
    closeProject: () => opened.setState(closed),
    setVisible: (teamVisible: boolean) => opened.setState({ teamVisible }),
    toggle: (id: string) =>
      opened.setState(({ memberIds }) => {
        if (memberIds.includes(id)) return { memberIds: memberIds.filter((one) => one !== id) };
        return memberIds.length < mostMembers ? { memberIds: [...memberIds, id].sort() } : {};
      }),
    save: (action: "visibility" | "members") =>
      control.submit(() => {
        const { project, isStale, teamVisible, memberIds } = opened.getState();
        demand(project && !isStale, pending);
        const { id: projectId, name: projectName, policyVersion: expectedVersion } = project;
        const head = { version: 1, teamId, requestId: randomUuid(), projectName, projectId };
        const change = action === "members" ? { memberIds } : { teamVisible };
        return policyIntent({ ...head, expectedVersion, action, ...change }, teamId);
      }),
    /** Reads the open project and the list again, after something was done. */
    refresh: () =>
      steps.run(async () => {
        const { project } = opened.getState();
        if (project) await readProject(project.id);
        await catalog.renew();
      }),
  };
}
export type ProjectSettings = ReturnType<typeof createProjectSettings>;

/** Whether the user has chosen other people than the project has. */
export const hasOtherMembers = ({ project, memberIds }: OpenProject) =>
  !sameJson(project?.memberIds, memberIds);
