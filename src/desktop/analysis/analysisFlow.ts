import { createStore } from "zustand/vanilla";
import { readTogether } from "@/core/flow/readTogether";
import { createSteps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import type { CloudFile } from "@/library/cloudRecords";
import { createDesktopCatalogue, renameIn } from "../relay/desktopCatalogue";
import { createRelayClient } from "../relay/relayClient";
import { createRelayedRequest } from "../relay/relayedRequest";
import type { RelayedRequest, RelayPlace } from "../relay/relayRecords";
import { createVisit } from "../relay/visit";
import { analysisVideoLink } from "./analysisRecords";
import {
  type AnalysisCatalogue,
  type AnalysisInput,
  type AnalysisMode,
  type AnalysisPlan,
  readAnalysisCatalogue,
  readAnalysisPlan,
  readAnalysisRequest,
} from "./analysisRequest";
import { createAnalysisTransfer, type ProjectVideo } from "./analysisTransfer";

interface AnalysisForm {
  /** Empty as long as none is chosen. */
  projectId: string;
  source: "video" | "link";
  video?: ProjectVideo;
  /** As it was pasted. */
  link: string;
  mode: AnalysisMode;
}

interface AnalysisState extends AnalysisForm {
  catalogue?: AnalysisCatalogue;
  /** The plan that the user looks at, in place of the form. */
  plan?: AnalysisPlan;
}

const fallback = "原解析操作待核对";
const gone = "原项目已不可用，请重新选择项目";

/** Has the desktop client plan how to take a film apart. */
export function createAnalysisFlow(place: RelayPlace) {
  const { accountId, teamId } = place;
  const steps = createSteps(fallback);
  const store = createStore<AnalysisState>(() => ({
    projectId: "",
    source: "video",
    link: "",
    mode: 0,
  }));
  const { getState, setState } = store;
  const relay = createRelayClient(
    place,
    "intelligent_analysis",
    {
      team: "解析回执不属于当前团队",
      connection: "解析电脑不属于当前账号",
      status: "原解析方案回执无效",
      catalogue: "原项目目录回执不一致",
    },
    true,
  );
  const catalogue = createDesktopCatalogue({ relay, take: takeCatalogue });
  const request = createRelayedRequest<AnalysisInput>({
    relay,
    record: storedRecord(
      `tarvo.mobile.analysis.v1:${accountId}:${teamId}:draft`,
      (value) => readAnalysisRequest(value, teamId),
      { name: "解析方案记录", unsaved: "解析方案记录尚未保存，未提交" },
    ),
    take(asked, value) {
      const plan = readAnalysisPlan(value, asked);
      // Whoever has begun to change the form meanwhile isn't interrupted by a plan for the old one.
      if (!isChanged) setState({ plan });
    },
  });
  const transfer = createAnalysisTransfer(place, (video) => setState({ video }));
  const visit = createVisit({
    steps,
    begin: restore,
    next: () =>
      catalogue.next() ?? request.next() ?? (transfer.isMoving() ? transfer.read : undefined),
    watched: [catalogue.store, request.store, transfer.store],
    pause: 1300,
  });
  /** The form says something else than what was last sent. */
  let isChanged = false;

  function change(form: Partial<AnalysisForm>) {
    isChanged = true;
    setState(form);
  }

  function takeCatalogue({ projectId = "" }: RelayedRequest, value: unknown) {
    const found = readAnalysisCatalogue(value, projectId || undefined);
    setState({ catalogue: found });
    if (!projectId) return;
    const isThere = found.projects.some(({ id }) => id === projectId);
    setState(isThere ? { projectId } : { projectId: "", video: undefined });
    demand(isThere, gone);
  }

  /** The form as it was when it was last sent, but for the film. */
  function restoreForm({ projectId, parameters }: AnalysisInput) {
    const { analysisMode: mode, videoLink } = parameters;
    setState({ projectId, mode, ...(videoLink && { source: "link", link: videoLink }) });
  }

  /** Looks whether the computer is there, and what it has. */
  async function readComputer() {
    const { connected } = await relay.connect();
    if (connected) await catalogue.read(getState().projectId);
  }

  async function restore() {
    const notices = [await transfer.restore(), await request.restore()];
    const input = request.store.getState().request?.input;
    if (input) restoreForm(input);
    // A film that was sent on its way later belongs to another project, if the user went on there.
    const sent = transfer.store.getState().transfer;
    if (sent) setState({ projectId: sent.projectId });
    const reads = [input && request.query(), readComputer(), transfer.read()];
    await readTogether(reads, fallback, notices.find(Boolean));
  }

  async function propose() {
    const { projectId, source, video, link, mode } = getState();
    demand(projectId, "请先选择项目");
    const videoLink = source === "link" ? analysisVideoLink(link) : "";
    const assetIds = source === "video" && video ? [video.id] : [];
    demand(videoLink || assetIds.length > 0, "请选择视频或填写分享链接");
    const parameters = { analysisMode: mode, ...(videoLink && { videoLink }) };
    const input = {
      capabilityId: "intelligent_analysis",
      projectId,
      assetIds,
      parameters,
    } as const;
    isChanged = false;
    await request.send({ action: "draft", input });
  }

  /** Chooses a project, and reads what lies in it. The link and the mode stay. */
  async function chooseProject(projectId: string) {
    await transfer.forget();
    change({ projectId, video: undefined });
    await catalogue.read(projectId);
  }

  return {
    store,
    steps,
    relay,
    catalogue,
    request,
    transfer: transfer.store,
    ...visit,
    change,
    rename: renameIn(store),
    chooseProject: (id: string) => steps.run(() => chooseProject(id)),
    chooseVideo: ({ id, name }: ProjectVideo) =>
      steps.run(async () => {
        await transfer.forget();
        change({ video: { id, name } });
      }),
    /** `onTaken` is told as soon as the file is taken; then it has a way to go. */
    chooseFile: (file: CloudFile, onTaken: () => void) =>
      steps.run(async () => {
        await transfer.choose(file, getState().projectId);
        change({ video: undefined });
        onTaken();
        await transfer.send();
      }),
    checkTransfer: () => steps.run(transfer.read),
    resumeTransfer: () => steps.run(transfer.resume),
    stopTransfer: () => steps.run(transfer.stop),
    propose: () => steps.run(propose),
    check: () => steps.run(request.query),
    resend: () => steps.run(request.resend),
    /** Back to the form. The plan is found again at the next opening. */
    edit: () => setState({ plan: undefined }),
    readComputer: () => steps.run(readComputer),
    pair: (ticket: string) =>
      steps.run(async () => {
        await relay.pair(ticket);
        await catalogue.read(getState().projectId);
      }),
  };
}
export type AnalysisFlow = ReturnType<typeof createAnalysisFlow>;

export const canPropose = ({ projectId, source, video, link }: AnalysisForm) =>
  projectId !== "" && (source === "video" ? video !== undefined : link.trim() !== "");
