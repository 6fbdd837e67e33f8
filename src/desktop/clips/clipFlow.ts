import { createStore } from "zustand/vanilla";
import { createSteps, isUserBusy } from "@/core/flow/steps";
import { sameJson } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { renameIn } from "../relay/desktopCatalogue";
import { createRelayClient } from "../relay/relayClient";
import { createRelayedRequest, isOpenQuestion } from "../relay/relayedRequest";
import {
  type DesktopDraft,
  isOnline,
  type RelayedRequest,
  type RelayPlace,
} from "../relay/relayRecords";
import {
  clipCopyModes,
  clipDurations,
  clipPackagingLevels,
  fewestMedia,
  mostMedia,
  originalAILanguages,
} from "./clipOptions";
import {
  type ClipCatalogue,
  type ClipInput,
  readClipCatalogue,
  readClipPlan,
  readClipReceipt,
} from "./clipRequest";

export type ClipForm = Omit<ClipInput, "capabilityId" | "parameters"> & ClipInput["parameters"];

interface ClipState extends ClipForm {
  catalogue?: ClipCatalogue;
  /** The plan that the user looks at, in place of the form. */
  draft?: DesktopDraft;
}

/** Has the desktop client plan short films from the media of a project. */
export function createClipFlow(place: RelayPlace) {
  const { accountId, teamId } = place;
  const store = createStore<ClipState>(() => ({
    projectId: "",
    assetIds: [],
    voiceId: "",
    prompt: "",
    count: 1,
    language: originalAILanguages[0] ?? "",
    duration: clipDurations[0],
    copyMode: clipCopyModes[0].id,
    packaging: clipPackagingLevels[0],
  }));
  const { getState, setState } = store;
  const steps = createSteps("电脑操作结果待确认，请核对原回执");
  const relay = createRelayClient(place, "ai_compose", {
    team: "电脑回执不属于当前团队",
    connection: "电脑连接账号不一致",
    status: "电脑操作状态无效",
  });
  const request = createRelayedRequest<ClipInput>({
    relay,
    record: storedRecord(
      `tarvo.mobile.desktop-request.v1:${accountId}:${teamId}`,
      (value) => readClipReceipt(value, teamId),
      { name: "成片操作记录", unsaved: "原成片操作记录保存尚未确认，未发送新操作" },
    ),
    take,
  });
  let stop = () => {};

  function take(asked: RelayedRequest, value: unknown) {
    const { action, projectId } = asked;
    if (action === "draft") {
      const draft = readClipPlan(value, asked);
      // Whoever has begun to change the form meanwhile isn't interrupted by a plan for the old one.
      const isWanted = isUserBusy(steps.state.getState()) || sameJson(asked.input, inputNow());
      return isWanted ? setState({ draft }) : undefined;
    }
    const catalogue = readClipCatalogue(value, projectId);
    // A list of all projects tells nothing of what lies in the chosen one.
    if (projectId) setState({ catalogue, projectId });
    else setState({ catalogue: { ...catalogue, media: getState().catalogue?.media ?? [] } });
  }

  function inputNow(): ClipInput {
    const { projectId, assetIds, voiceId, prompt, count, ...state } = getState();
    const { language, duration, copyMode, packaging } = state;
    const parameters = { language, duration, copyMode, packaging };
    const capabilityId = "ai_compose";
    return { capabilityId, projectId, assetIds, voiceId, prompt, count, parameters };
  }

  /** The form as it was when it was last sent. */
  function restore({ projectId = "", input }: RelayedRequest<ClipInput>) {
    setState({ projectId });
    if (!input) return;
    const { assetIds, voiceId, prompt, count, parameters } = input;
    setState({ assetIds, voiceId, prompt, count, ...parameters });
  }

  const connection = () => relay.store.getState().connection;

  /** What was asked for when the page was last open may have been answered since. */
  async function askForStored() {
    const { request: stored, state } = request.store.getState();
    if (stored && state === "" && connection()?.connected) await request.query();
  }

  const readProjects = (projectId?: string) =>
    request.send({ action: "catalogue", ...(projectId && { projectId }) });

  /** Before anything can be planned, it has to be known what lies in the project. */
  async function readMissing() {
    const { catalogue, projectId, draft } = getState();
    const isFree = !isOpenQuestion(request.store.getState());
    if (!catalogue && !draft && isFree && isOnline(connection())) await readProjects(projectId);
  }

  const forgetProject = { projectId: "", assetIds: [], catalogue: undefined, draft: undefined };

  return {
    store,
    steps,
    relay,
    request,
    async open() {
      stop = request.follow(steps, 1000);
      let notice = "";
      await steps.run(async () => {
        notice = await request.restore();
        const { request: stored } = request.store.getState();
        if (stored) restore(stored);
        await relay.connect();
        await askForStored();
      }, true);
      if (notice) steps.setError(new Error(notice));
    },
    close: () => stop(),
    change: (form: Partial<ClipForm>) => setState({ ...form, draft: undefined }),
    toggle(id: string) {
      const { assetIds } = getState();
      const isChosen = assetIds.includes(id);
      if (!isChosen && assetIds.length >= mostMedia) return;
      const chosen = isChosen ? assetIds.filter((one) => one !== id) : [...assetIds, id];
      setState({ assetIds: chosen, draft: undefined });
    },
    readProjects: () => steps.run(() => readProjects()),
    /** Also reads again what lies in the project. */
    choose(projectId: string) {
      setState({ projectId, assetIds: [], voiceId: "", draft: undefined });
      return steps.run(() => readProjects(projectId));
    },
    /** Files of the team have come into the project. */
    readMedia() {
      setState({ draft: undefined });
      return steps.run(() => readProjects(getState().projectId));
    },
    rename: renameIn(store),
    plan: () =>
      steps.run(async () => {
        const input = inputNow();
        await request.send({ action: "draft", projectId: input.projectId, input });
      }),
    edit() {
      setState({ draft: undefined });
      return steps.run(readMissing);
    },
    check: () => steps.run(request.query),
    abandon: () =>
      steps.run(async () => {
        await request.forget();
        setState({ draft: undefined });
        await readMissing();
      }),
    pair: (ticket: string) =>
      steps.run(async () => {
        await relay.pair(ticket);
        setState(forgetProject);
        await request.forget();
      }),
    disconnect: () =>
      steps.run(async () => {
        await relay.disconnect();
        setState({ ...forgetProject, voiceId: "" });
        await request.forget();
      }),
    /** Gives whether the computer is there. What was read of that before counts, unless it is read anew. */
    async reach(isAnew = false): Promise<boolean> {
      const isRead = await steps.run(async () => {
        if (isAnew || !connection()) await relay.connect();
        await askForStored();
      });
      const isThere = isRead && isOnline(connection());
      if (isThere) void steps.run(readMissing);
      return isThere;
    },
  };
}
export type ClipFlow = ReturnType<typeof createClipFlow>;

export const isComplete = ({ catalogue, projectId, assetIds, voiceId, prompt }: ClipState) =>
  catalogue?.available === true &&
  projectId !== "" &&
  assetIds.length >= fewestMedia &&
  voiceId !== "" &&
  prompt.trim() !== "";
