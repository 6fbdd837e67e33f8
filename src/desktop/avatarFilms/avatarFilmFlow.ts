import { createStore } from "zustand/vanilla";
import { readTogether } from "@/core/flow/readTogether";
import { createSteps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import type { ProjectName } from "@/projects/reloadProjectNames";
import type { ImportedAsset } from "../imports/importRecords";
import { renameIn } from "../relay/desktopCatalogue";
import { createRelayClient } from "../relay/relayClient";
import { createRelayedRequest } from "../relay/relayedRequest";
import { type DesktopDraft, isOnline, type RelayPlace } from "../relay/relayRecords";
import {
  type AvatarChoices,
  choicesOf,
  isAbout,
  nameIn,
  noChoices,
  selectionFor,
} from "./avatarChoices";
import { avatarReceipts } from "./avatarReceipts";
import {
  type AvatarInput,
  type AvatarRequest,
  type AvatarSelection,
  avatarCatalogue,
  avatarDraft,
} from "./avatarRecords";

/** The pages that open over the form. */
export type SheetName = "computer" | "project" | "avatar" | "audio" | "cloud" | "history";

interface AvatarFilmState extends AvatarChoices {
  /** The plan that the user looks at, in place of the form. */
  draft?: DesktopDraft;
  sheet?: SheetName;
}

const fallback = "原分身方案待核对";
const changed = { draft: undefined, consent: false };

/** Has the desktop client plan a film in which a saved face speaks a finished sound. */
export function createAvatarFilmFlow(place: RelayPlace) {
  const store = createStore<AvatarFilmState>(() => noChoices);
  const { getState, setState } = store;
  const steps = createSteps(fallback);
  const relay = createRelayClient(
    place,
    "digital_avatar",
    {
      team: "电脑回执不属于当前团队",
      connection: "电脑连接账号不一致",
      pairing: "电脑授权账号不一致",
      status: "电脑原操作回执无效",
    },
    true,
  );
  const request = createRelayedRequest<AvatarInput, AvatarSelection>({
    relay,
    record: avatarReceipts(place),
    take,
  });
  let stop = () => {};

  function take(asked: AvatarRequest, value: unknown) {
    const { action, projectId } = asked;
    if (action === "draft") {
      const draft = avatarDraft(value, asked);
      // Whoever has chosen something else meanwhile isn't interrupted by a plan for the old choices.
      return isAbout(asked, getState()) ? setState({ draft }) : undefined;
    }
    const found = avatarCatalogue(value, projectId);
    const { catalogue, names, sheet } = getState();
    if (projectId)
      return setState({
        catalogue: found,
        projectId,
        consent: false,
        names: { ...names, project: nameIn(found.projects, projectId) },
        sheet: sheet === "project" ? undefined : sheet,
      });
    // A list of all projects tells nothing of what lies in the chosen one.
    const { media = [], avatars = [] } = catalogue ?? {};
    setState({ catalogue: { ...found, media, avatars }, consent: false });
  }

  const isComputerOn = () => isOnline(relay.store.getState().connection);

  const isFree = () => {
    const { request: last, state, isLoaded } = request.store.getState();
    return isLoaded && (!last || state === "completed" || state === "expired");
  };

  async function send(action: AvatarRequest["action"], projectId?: string, input?: AvatarInput) {
    demand(isFree(), "请先核对原分身操作");
    setState({ draft: undefined });
    await request.send({
      action,
      ...(projectId && { projectId, selection: selectionFor(projectId, getState()) }),
      ...(input && { input }),
    });
  }

  const readProject = () => send("catalogue", getState().projectId);

  /** Before anything can be made, it has to be known what lies in the project. */
  async function readMissing() {
    const { catalogue, projectId, draft } = getState();
    if (!catalogue && projectId && !draft && isComputerOn() && isFree()) await readProject();
  }

  /** A project that was taken away is chosen no longer. */
  function leaveLostProject() {
    const { request: last, isRefused } = request.store.getState();
    const isLost = isRefused && last?.action === "catalogue";
    if (isLost && last.projectId === getState().projectId) setState(noChoices);
  }

  return {
    store,
    steps,
    relay,
    request,
    open() {
      stop = request.follow(steps, 1000);
      return steps.run(async () => {
        const notice = await request.restore();
        const { request: stored } = request.store.getState();
        if (stored) setState(choicesOf(stored));
        await readTogether([relay.connect(), stored && request.query()], fallback, notice);
      }, true);
    },
    close: () => stop(),
    openSheet: (sheet: SheetName) => setState({ sheet }),
    /** One step back: the team's files are chosen from within the list of sounds. */
    closeSheet: () => setState(({ sheet }) => ({ sheet: sheet === "cloud" ? "audio" : undefined })),
    /** Leads to the projects, or to the computer that has them. */
    openProjects: () =>
      steps.run(async () => {
        if (!relay.store.getState().connection) await relay.connect();
        if (!isComputerOn()) return setState({ sheet: "computer" });
        setState({ sheet: "project" });
        if (!getState().catalogue) await send("catalogue");
      }),
    readProjects: () => steps.run(() => send("catalogue")),
    readProject: () => steps.run(readProject),
    /** It is chosen once the computer has told what lies in it. */
    choose: ({ id }: ProjectName) =>
      steps.run(async () => {
        const { projectId, names } = getState();
        if (id !== projectId)
          setState({ ...changed, avatarId: "", audioId: "", names: { project: names.project } });
        await send("catalogue", id);
      }),
    rename: renameIn(store),
    chooseAvatar: ({ id, name }: ProjectName) =>
      setState(({ names }) => ({
        ...changed,
        avatarId: id,
        names: { ...names, avatar: name },
        sheet: undefined,
      })),
    chooseAudio: ({ id, name }: ProjectName) =>
      setState(({ names }) => ({
        ...changed,
        audioId: id,
        names: { ...names, audio: name },
        sheet: undefined,
      })),
    /** Takes a sound that has come into the project from the team's library. */
    takeSound: ({ id, name, kind, projectId }: ImportedAsset) =>
      steps.run(async () => {
        const { projectId: chosenId, names } = getState();
        demand(kind === "audio" && projectId === chosenId, "配音不属于当前项目");
        setState({
          ...changed,
          audioId: id,
          names: { ...names, audio: name || undefined },
          sheet: undefined,
        });
        await readProject();
      }),
    /** After what is being read: a list that comes in asks for the consent anew. */
    agree: () => steps.run(async () => setState(({ consent }) => ({ consent: !consent }))),
    plan: () =>
      steps.run(async () => {
        const { projectId, avatarId, audioId } = getState();
        await send("draft", projectId, {
          capabilityId: "digital_avatar",
          projectId,
          assetIds: [audioId],
          parameters: { avatarId, identityConsent: true },
        });
      }),
    edit() {
      setState({ draft: undefined });
      return steps.run(readMissing);
    },
    check: () => steps.run(request.query),
    resend: () => steps.run(request.resend),
    /** Back to the form after a request that came to nothing. */
    abandon: () =>
      steps.run(async () => {
        leaveLostProject();
        await request.forget();
        setState(changed);
        await readMissing();
      }),
    connect: () =>
      steps.run(async () => {
        await relay.connect();
        await readMissing();
      }),
    pair: (ticket: string) =>
      steps.run(async () => {
        await relay.pair(ticket);
        setState({ catalogue: undefined });
        if (request.store.getState().request) await request.query();
      }),
  };
}
export type AvatarFilmFlow = ReturnType<typeof createAvatarFilmFlow>;
